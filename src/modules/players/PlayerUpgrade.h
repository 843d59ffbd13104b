#pragma once

#include "modules/players/BaseUpPlayerPanel.h"
#include "modules/players/UpResultPanel.h"
#include "ui/tips/FightChangeTips.h"

#include <map>
#include <memory>
#include <optional>

namespace korvale {

// Runs an upgrade of a player: selects the materials, waits for the server and shows the result. Hides `screen`
// meanwhile.
class PlayerUpgrade {
public:
    explicit PlayerUpgrade(rt::DisplayObject& screen) : screen_(screen) {}

    // If the player can't be upgraded, shows the reason. His attributes are computed in `lineup`.
    void begin(GrowthStep step, const PlayerPtr& player, const LineupInfo& lineup);

private:
    struct Step {
        GrowthStep step;
        PlayerPtr player;
        const LineupInfo& lineup;
        UpResultPanel::PlayerSnapshot before;

        bool hasFailed() const;  // only raising a star can fail
        UpResultPanel::Result result() const;
    };
    BaseUpPlayerPanel& panelFor(GrowthStep step);
    void run(const std::vector<PlayerPtr>& materials);
    void answered(Outcome outcome);
    void end();

    rt::DisplayObject& screen_;
    std::optional<Step> step_;
    FightChangeTips::Hold held_;  // delays the message about the club's new power until the result has been shown
    std::map<GrowthStep, std::unique_ptr<BaseUpPlayerPanel>> panels_;
    std::unique_ptr<UpResultPanel> scene_;
    bool isRunning_ = false;  // the result panel covers the hidden screen
    rt::Scope scope_;
};

}  // namespace korvale
