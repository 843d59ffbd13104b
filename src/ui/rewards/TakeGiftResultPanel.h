#pragma once

#include "data/Goods.h"
#include "startup/PopPanelQueue.h"
#include "ui/cells/ItemCell.h"
#include "ui/list/ScrollList.h"
#include "ui/module/ModuleView.h"

#include <vector>

namespace korvale {

// Shows goods that the player has just been given.
class TakeGiftResultPanel : public ModuleView, public IPopPanel {
public:
    explicit TakeGiftResultPanel(const std::vector<GoodsInfo>& rewards);

    void show() override { PopLayerManager::instance().openPanel(*this); }
    void onTargetHide() override;

    // Each kind of goods once, with all that came of it.
    static std::vector<GoodsInfo> merge(const std::vector<GoodsInfo>& rewards);

private:
    ScrollList<ItemCell, GoodsInfo> goods_;
};

}  // namespace korvale
