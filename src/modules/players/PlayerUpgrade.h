#pragma once

#include "modules/players/BaseUpPlayerPanel.h"
#include "modules/players/UpResultPanel.h"
#include "ui/tips/FightChangeTips.h"

#include <map>
#include <memory>
#include <optional>

namespace korvale {

// The way through a step of a player's growth: what it takes, the wait, what has come of it. Meanwhile the screen that
// it was begun on isn't seen.
class PlayerUpgrade {
public:
    explicit PlayerUpgrade(rt::DisplayObject& screen) : screen_(screen) {}

    // Says why when he can't take the step. His figures are those that he has in the line-up.
    void begin(GrowthStep step, const PlayerPtr& player, const LineupInfo& lineup);

private:
    struct Step {
        GrowthStep step;
        PlayerPtr player;
        const LineupInfo& lineup;
        UpResultPanel::PlayerSnapshot before;

        bool hasFailed() const;  // at a star
        UpResultPanel::Result result() const;
    };
    BaseUpPlayerPanel& panelFor(GrowthStep step);
    void run(const std::vector<PlayerPtr>& materials);
    void answered(std::int32_t errCode);
    void end();

    rt::DisplayObject& screen_;
    std::optional<Step> step_;
    FightChangeTips::Hold held_;  // the club's power is news once he has been celebrated
    std::map<GrowthStep, std::unique_ptr<BaseUpPlayerPanel>> panels_;
    std::unique_ptr<UpResultPanel> scene_;
    rt::Scope scope_;
};

}  // namespace korvale
