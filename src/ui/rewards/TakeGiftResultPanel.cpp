#include "ui/rewards/TakeGiftResultPanel.h"

#include "engine/Design.h"
#include "ui/rewards/RewardPanels.h"

namespace korvale {

TakeGiftResultPanel::TakeGiftResultPanel(const std::vector<GoodsInfo>& rewards)
    : PopUpPanel("assets.takeGiftResultPanelSkin"), goods_(gather({}, rewards)) {
    text("txtTig").setText(RewardPanels::instance().nextTip());
    content().setHitArea(design::beyond);
    content().clicked.connect(scope_, [this](auto&) { close(); });
    if (goods_.size() <= JoyGoods::most) {
        falling_.emplace(clip("goods"), goods_);
        return;
    }
    rt::Clip& holder = clip("listHolder");
    holder.setVisible(true);
    list_.emplace(
        holder,
        ListLook{.way = ListLook::Way::Across,
                 .colNum = 2,
                 .padding = 16,
                 .crossGap = 14,
                 .pageColumns = int(JoyGoods::most) / 2,
                 .selectable = false,
                 .pages = true},
        [] {
            auto cell = std::make_unique<ItemCell>();
            cell->content().setScale(JoyGoods::rowsScale);
            cell->setSize();
            return cell;
        },
        showAward);
    list_->setData(goods_);
}

void TakeGiftResultPanel::onOpen() {
    stage_->say("获得奖励");
    stage_->enter(onStage_, JoyGoods::lightOf(goods_), [] { return PopPanelQueue::instance().waits(); });
}

void TakeGiftResultPanel::onOpened() {
    if (falling_) falling_->fall(*stage_);
}

void TakeGiftResultPanel::onClose() {
    closed();
    RewardPanels::instance().closed.emit();
}

}  // namespace korvale
