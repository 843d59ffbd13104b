#include "ui/rewards/RewardPanels.h"

#include "data/Notifiers.h"
#include "data/tables/SmallTables.h"
#include "data/user/UserData.h"
#include "protocol/ObtainSource.h"
#include "runtime/base/Contains.h"
#include "ui/rewards/TakeGiftResultPanel.h"

#include <utility>

namespace korvale {

RewardPanels::RewardPanels() {
    ObtainNotifier::e().onObtain.connect(scope_, [this](const Obtained& obtained) { show(obtained); });
}

void RewardPanels::show(const Obtained& obtained) const {
    PopPanelQueue& queue = PopPanelQueue::instance();
    if (ObtainSource::hasRewardPanel(obtained.sourceId) && !obtained.goods.empty())
        queue.add(std::make_shared<TakeGiftResultPanel>(obtained.goods));
    if (obtained.levelUp && makeLevelUpPanel) {
        PopPanelQueue::Panel panel = makeLevelUpPanel(*obtained.levelUp);
        if (ObtainSource::isMatch(obtained.sourceId))
            queue.addDeferred(std::move(panel));
        else
            queue.add(std::move(panel));
    }
    queue.run();
}

std::string RewardPanels::nextTip() {
    std::string tip = AwardTipsConfig::instance().getRandomTip(UserData::instance().userInfo.lv(), shownTips_);
    if (rt::contains(shownTips_, tip)) shownTips_.clear();
    return shownTips_.emplace_back(std::move(tip));
}

}  // namespace korvale
