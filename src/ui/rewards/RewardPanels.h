#pragma once

#include "data/bags/Gains.h"
#include "ui/module/PopPanelQueue.h"

#include <functional>
#include <string>
#include <vector>

namespace korvale {

// Shows panels for received goods and new levels, one after another. After a match, the level-up panel waits for the
// result.
class RewardPanels : public rt::Current<RewardPanels> {
public:
    RewardPanels();
    static RewardPanels& instance() { return current(); }

    // Creates the level-up panel. Set by the module that contains it.
    std::function<PopPanelQueue::Panel(const Obtained::LevelUp&)> makeLevelUpPanel;

    std::string nextTip();  // repeats a tip only after all others for the user's level

    rt::Signal<> closed;  // a reward panel has closed; the guide may continue

private:
    void show(const Obtained& obtained) const;

    std::vector<std::string> shownTips_;
    rt::Scope scope_;
};

}  // namespace korvale
