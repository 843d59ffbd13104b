#pragma once

#include "data/Goods.h"
#include "ui/cells/ItemCell.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopPanelQueue.h"
#include "ui/module/PopUpPanel.h"

#include <vector>

namespace korvale {

// Shows goods that the player has just been given.
class TakeGiftResultPanel : public PopUpPanel, public IPopPanel {
public:
    explicit TakeGiftResultPanel(const std::vector<GoodsInfo>& rewards);

    void show() override { open(); }

    // Each kind of goods once, with all that came of it.
    static std::vector<GoodsInfo> merge(const std::vector<GoodsInfo>& rewards);

private:
    void onClose() override;

    ScrollList<ItemCell, GoodsInfo> goods_;
};

}  // namespace korvale
