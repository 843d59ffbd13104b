#pragma once

#include "data/tables/league/LeagueConfig.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

// A club of a chapter, as displayed on the road.
struct ClubItemData {
    const LeagueClubVo* club = nullptr;
    int index = 0, count = 0;  // within the chapter
    bool locked = false;
    bool next = false;  // the next club to beat
    std::int32_t stars = 0, challengesLeft = 0;
    std::int32_t opensAt = 0;  // required manager level, if it isn't reached; 0: none

    friend bool operator==(const ClubItemData&, const ClubItemData&) = default;
};

// A club on a chapter's road. Clubs are placed high and low in turn; each draws half of the road to its neighbours.
class ClubSelectItem : public BaseView {
public:
    ClubSelectItem();
    void show(const ClubItemData& data);  // animates changes

private:
    void place();
    void dropStars(int before);  // animates the stars won in the last match
    void rollBallIn();           // from the previous club
    void showWords(const std::string& part, const ClubItemData& data);
    void dropStar(int number);
    void placeBall(float way);

    ClubItemData data_;
    PictureSlot picture_{picture("club/disc/picture")};
    rt::DisplayObject& ball_ = part("club/ball");
    rt::DisplayObject& falling_ = part("club/disc/falling");
    float swing_;             // vertical distance of the club from the middle of the road
    float ballProgress_ = 1;  // fraction of the ball's path
    rt::Scope moving_;
};

}  // namespace korvale
