#include "ui/rewards/RewardPanels.h"

#include "data/Notifiers.h"
#include "protocol/ObtainSource.h"
#include "ui/rewards/TakeGiftResultPanel.h"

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

}  // namespace korvale
