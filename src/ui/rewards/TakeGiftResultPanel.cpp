#include "ui/rewards/TakeGiftResultPanel.h"

#include "data/tables/SmallTables.h"
#include "data/user/UserData.h"
#include "ui/rewards/RewardPanels.h"

#include <algorithm>
#include <cmath>

namespace korvale {

namespace {
constexpr float gap = 10;
}

TakeGiftResultPanel::TakeGiftResultPanel(const std::vector<GoodsInfo>& rewards)
    : PopUpPanel("assets.takeGiftResultPanelSkin"),
      goods_(clip("listHolder"),
             {.way = ListLook::Way::Across, .padding = gap, .selectable = false, .showPageDots = false},
             [](ItemCell& cell, const GoodsInfo& goods) { cell.show(awardLook(goods)); }) {
    text("txtTig").setText(AwardTipsConfig::instance().getRandomTip(UserData::instance().userInfo.lv()));

    goods_.setData(merge(rewards));
    const float row = float(goods_.count()) * (IconBitmap::fullWidth + gap) - gap;
    const float room = goods_.width() - row;
    if (room > 0) goods_.setPosition(goods_.x() + std::trunc(room / 2), goods_.y());  // few stand in the middle
}

void TakeGiftResultPanel::onClose() {
    closed();
    RewardPanels::instance().closed.emit();
}

std::vector<GoodsInfo> TakeGiftResultPanel::merge(const std::vector<GoodsInfo>& rewards) {
    std::vector<GoodsInfo> merged;
    for (const GoodsInfo& reward : rewards) {
        const auto same = std::ranges::find(merged, reward.srcID, &GoodsInfo::srcID);
        if (same == merged.end())
            merged.push_back(reward);
        else
            same->num += reward.num;
    }
    return merged;
}

}  // namespace korvale
