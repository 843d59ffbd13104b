#pragma once

#include "modules/league/LeaguePanel.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

namespace korvale {

// The result of the draw: the player's group.
class SuperLeagueSignResultView final : public PopUpPanel {
public:
    SuperLeagueSignResultView() : PopUpPanel("assets.superleague.SignResult") {}
    void show(const LeaguePlace& place);
};

// The page of the draw: the qualified clubs, and the button that draws the player's group.
class SuperLeagueDrawPanel final : public LeaguePanel {
public:
    SuperLeagueDrawPanel();
    void enter() override;

private:
    void draw();
    void showTime();

    HButton drawButton_{clip("btnDraw")};
    ScrollList<FaceRow, wire::TeamDraw, &wire::TeamDraw::id> teams_;
    SuperLeagueSignResultView result_;
    std::int64_t start_ = 0, end_ = 0;
    bool drawn_ = true;  // whether the player's group is drawn
};

}  // namespace korvale
