#pragma once

#include "data/Goods.h"
#include "ui/celebration/CelebrationGoods.h"
#include "ui/celebration/CelebrationStage.h"
#include "ui/cells/ItemCell.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopPanelQueue.h"
#include "ui/module/PopUpPanel.h"

#include <optional>
#include <vector>

namespace korvale {

// Shows received goods on the celebration stage. A tap anywhere closes the panel.
class TakeGiftResultPanel : public PopUpPanel, public IPopPanel {
public:
    explicit TakeGiftResultPanel(const std::vector<GoodsInfo>& rewards);

    void show() override { open(); }

private:
    rt::DisplayObject* backdrop() override { return &stage_->content(); }
    rt::Nanos inputBlockedFor() const override { return rt::Millis{250}; }
    bool survivesScreenChange() const override { return true; }
    void onOpen() override;
    void onOpened() override;
    void onClose() override;

    const std::vector<GoodsInfo> goods_;
    std::shared_ptr<CelebrationStage> stage_ = CelebrationStage::shared();
    std::optional<CelebrationGoods> falling_;
    std::optional<ScrollList<ItemCell, GoodsInfo>> list_;  // for more goods than the stage has space for
};

}  // namespace korvale
