#pragma once

#include "data/bags/Gains.h"
#include "ui/module/PopPanelQueue.h"

#include <functional>
#include <string>
#include <vector>

namespace korvale {

// Puts up the panels that follow a gain, one after another: what the player was given, and his new level. After a match
// the level waits for its result.
class RewardPanels : public rt::Current<RewardPanels> {
public:
    RewardPanels();
    static RewardPanels& instance() { return current(); }

    // The screen of a new level puts itself up here.
    std::function<PopPanelQueue::Panel(const Obtained::LevelUp&)> makeLevelUpPanel;

    std::string nextTip();  // all that suit the player's level take turns

    rt::Signal<> closed;  // a guide may go on from there

private:
    void show(const Obtained& obtained) const;

    std::vector<std::string> toldTips_;
    rt::Scope scope_;
};

}  // namespace korvale
