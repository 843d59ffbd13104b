#pragma once

#include "modules/copy/CareerClubSelectPanel.h"
#include "ui/module/AnimationController.h"

#include <string>

namespace korvale {

// The card of a chapter in the list.
class LeagueCardItem : public BaseView {
public:
    LeagueCardItem() : BaseView("com.shengya.BigItem") {}
    void show(const LeagueVo& league);

private:
    PictureSlot picture_{picture("card/mcImg")};
    AnimationController award_{clip("mcGetAward"), true};
};

// The career page: the list of all chapters, and the road of the selected one.
class CareerLeaguePanel : public BaseView {
public:
    CareerLeaguePanel(Skin skin, rt::Container& clubs);

    // Shows this club's match panel, or what currentStatus says: the list of chapters or the current chapter.
    void show(std::int32_t clubId = 0);
    void hide();

    enum Status { Chapters = 1, Clubs };
    Status currentStatus = Clubs;  // kept while the panel is hidden

    rt::Signal<const std::string&> titled;  // label of the back button

private:
    void showChapters();
    void choose(int index);
    void endGlide();
    void showClubs(const LeagueVo& league);

    ScrollList<LeagueCardItem, const LeagueVo*> chapters_;
    CareerClubSelectPanel clubSelectPanel_;
    LeagueCardItem chosen_;  // moves to the end of the road when a chapter opens
    rt::Scope shown_, gliding_;
};

}  // namespace korvale
