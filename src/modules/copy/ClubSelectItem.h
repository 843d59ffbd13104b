#pragma once

#include "data/tables/league/LeagueConfig.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

// A club of a chapter as its place on the road shows it.
struct ClubItemData {
    const LeagueClubVo* club = nullptr;
    int index = 0, count = 0;  // of the chapter's clubs
    bool locked = false;
    bool next = false;  // the one to beat
    std::int32_t stars = 0, challengesLeft = 0;
    std::int32_t opensAt = 0;  // the level that the manager still lacks; 0: none

    friend bool operator==(const ClubItemData&, const ClubItemData&) = default;
};

// A club on a chapter's road. Clubs stand higher and lower in turn; each draws its half of the way to both neighbours.
class ClubSelectItem : public BaseView {
public:
    ClubSelectItem();
    void show(const ClubItemData& data);  // what has changed since comes in motion

private:
    void place();
    void dropStars(int before);  // those that the last match has won
    void rollBallIn();           // from the club before
    void showWords(const std::string& part, const ClubItemData& data);
    void dropStar(int number);
    void placeBall(float way);

    ClubItemData data_;
    PictureSlot picture_{picture("club/disc/picture")};
    rt::DisplayObject& ball_ = part("club/ball");
    rt::DisplayObject& falling_ = part("club/disc/falling");
    float swing_;    // of the road, up and down
    float way_ = 1;  // of the ball
    rt::Scope moving_;
};

}  // namespace korvale
