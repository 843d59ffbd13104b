#pragma once

#include "modules/copy/CareerClubSelectPanel.h"
#include "ui/module/AnimationController.h"

#include <string>

namespace korvale {

// The card of a chapter in the cabinet.
class LeagueCardItem : public BaseView {
public:
    LeagueCardItem() : BaseView("com.shengya.BigItem") {}
    void show(const LeagueVo& league);

private:
    PictureSlot picture_{picture("card/mcImg")};
    AnimationController award_{clip("mcGetAward"), true};
};

// The page of the career: the cabinet with the cups of all chapters, and the road of the one that is open.
class CareerLeaguePanel : public BaseView {
public:
    CareerLeaguePanel(Skin skin, rt::Container& clubs);

    void show(std::int32_t clubId = 0);  // at this club's ticket, or where the player has come to
    void hide();

    rt::Signal<const std::string&> titled;  // what the way back is called

private:
    void showChapters();
    void choose(int index);
    void endGlide();
    void showClubs(const LeagueVo& league);

    ScrollList<LeagueCardItem, const LeagueVo*> chapters_;
    CareerClubSelectPanel clubSelectPanel_;
    LeagueCardItem chosen_;  // on its way to the end of the road
    rt::Scope shown_, gliding_;
};

}  // namespace korvale
