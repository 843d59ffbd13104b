#include "ui/rewards/TakeGiftResultPanel.h"

#include "engine/Design.h"
#include "ui/control/ClickSound.h"
#include "ui/rewards/RewardPanels.h"

namespace korvale {

TakeGiftResultPanel::TakeGiftResultPanel(const std::vector<GoodsInfo>& rewards)
    : PopUpPanel("assets.takeGiftResultPanelSkin"), goods_(mergeGoods({}, rewards)) {
    text("txtTig").setText(RewardPanels::instance().nextTip());
    content().setHitArea(design::fullBleed);
    onTap(scope_, content(), [this] { close(); });
    if (goods_.size() <= CelebrationGoods::maxGoods) {
        falling_.emplace(clip("goods"), goods_);
        return;
    }
    rt::Clip& holder = clip("listHolder");
    holder.setVisible(true);
    list_.emplace(
        holder,
        ListOptions{.orientation = ListOptions::Orientation::Horizontal,
                    .colNum = 2,
                    .padding = 16,
                    .crossGap = 14,
                    .pageColumns = int(CelebrationGoods::maxGoods) / 2,
                    .selectable = false,
                    .pages = true},
        [] {
            auto cell = std::make_unique<ItemCell>();
            cell->content().setScale(CelebrationGoods::rowsScale);
            cell->setSize();
            return cell;
        },
        showAward);
    list_->setData(goods_);
}

void TakeGiftResultPanel::onOpen() {
    stage_->setRibbonText("获得奖励");
    stage_->enter(openScope_, CelebrationGoods::lightOf(goods_), [] { return PopPanelQueue::instance().waits(); });
}

void TakeGiftResultPanel::onOpened() {
    if (falling_) falling_->fall(*stage_);
}

void TakeGiftResultPanel::onClose() {
    closed();
    RewardPanels::instance().closed.emit();
}

}  // namespace korvale
