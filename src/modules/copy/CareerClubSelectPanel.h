#pragma once

#include "data/tables/league/LeagueConfig.h"
#include "modules/copy/ClubSelectItem.h"
#include "modules/copy/MatchChallengePanel.h"
#include "ui/rewards/AwardBar.h"

#include <memory>

namespace korvale {

// The page of one chapter: the road past its clubs, and what its stars earn.
class CareerClubSelectPanel : public BaseView {
public:
    CareerClubSelectPanel();

    void update(const LeagueVo& league);
    void gotoIndex(std::int32_t clubId);  // its ticket, whatever stands in the way
    void unroll();                        // the pitch, from the cup on
    void refresh() override;

    rt::Signal<> left;  // the player wants to see the other chapters

private:
    void click(int index);
    bool introduce(const LeagueClubVo& club);
    void ticket(const LeagueClubVo& club);
    void openMatchView(const LeagueClubVo& club);
    void showStars();
    void showRoad();
    void showUnrolled();

    const LeagueVo* league_ = nullptr;
    ScrollList<ClubSelectItem, ClubItemData, &ClubItemData::club> list_;
    int next_ = -1;     // the club to beat
    float rolled_ = 0;  // which share of the pitch is still to come
    AwardBar awards_;
    PictureSlot cup_{picture("mcCup")};
    HButton btnClose_{clip("btnClose")}, mcNewTip_{clip("mcNewTip")};
    HButton btnOn_{clip("btnOn")};  // in its place where the next chapter waits
    std::unique_ptr<MatchChallengeStarPanel> ticket_;
    std::unique_ptr<PopUpPanel> newTip_;
};

}  // namespace korvale
