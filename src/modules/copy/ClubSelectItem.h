#pragma once

#include "data/tables/LeagueConfig.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

// A club of a chapter as its place on the road shows it.
struct ClubItemData {
    const LeagueClubVo* club = nullptr;
    int index = 0, count = 0;  // of the chapter's clubs
    bool locked = false;
    bool next = false;  // open, and not beaten yet
};

// Clubs stand higher and lower in turn; each draws its half of the way to both neighbours.
class ClubSelectItem : public BaseView {
public:
    ClubSelectItem() : BaseView("com.app.match.clubItem") {}
    void show(const ClubItemData& data);

private:
    void showWords(const std::string& part, const LeagueClubVo& club, bool locked);

    PictureSlot picture_{picture("club/disc/picture")};
};

}  // namespace korvale
