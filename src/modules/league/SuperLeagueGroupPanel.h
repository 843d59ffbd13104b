#pragma once

#include "modules/league/LeaguePanel.h"

namespace korvale {

// The page of a knockout tie with both legs, or of the final.
class SuperLeagueGroupPanel final : public LeaguePanel {
public:
    SuperLeagueGroupPanel();
    void enter() override;

private:
    void showLegs();
    void showFinal(const wire::TeamCup& match);

    wire::PVPLeagueCupRspMsg tie_;
    PictureSlot left_{picture("left/icon")}, right_{picture("right/icon")};
};

}  // namespace korvale
