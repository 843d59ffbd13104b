#pragma once

#include "modules/league/LeaguePanel.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

namespace korvale {

// The group that the player has drawn.
class SuperLeagueSignResultView final : public PopUpPanel {
public:
    SuperLeagueSignResultView() : PopUpPanel("assets.superleague.SignResult") {}
    void show(const LeaguePlace& place);
};

// The clubs that went on, and the draw of their groups.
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
    bool drawn_ = true;  // the own group
};

}  // namespace korvale
