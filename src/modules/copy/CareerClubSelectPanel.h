#pragma once

#include "data/tables/league/LeagueConfig.h"
#include "modules/copy/ClubSelectItem.h"
#include "modules/copy/MatchChallengePanel.h"
#include "ui/rewards/AwardBar.h"

#include <memory>

namespace korvale {

// The page of one chapter: its clubs along a road, and the awards for its stars.
class CareerClubSelectPanel : public BaseView {
public:
    CareerClubSelectPanel();

    void update(const LeagueVo& league);
    void gotoIndex(std::int32_t clubId);  // shows the club's match panel, even if it is locked
    void unroll();                        // reveals the road from right to left
    void refresh() override;

    rt::Signal<> left;  // the player returns to the list of chapters

private:
    void click(int index);
    bool introduce(const LeagueClubVo& club);
    void openTicket(const LeagueClubVo& club);
    void openMatchView(const LeagueClubVo& club);
    void scrollTo(int nextClub);
    void showStars();
    void showRoad();
    void showUnrolled();

    const LeagueVo* league_ = nullptr;
    ScrollList<ClubSelectItem, ClubItemData, &ClubItemData::club> list_;
    int next_ = -1;             // index of the next club to beat
    float hiddenFraction_ = 0;  // fraction of the road that is still hidden
    AwardBar awards_;
    PictureSlot cup_{picture("mcCup")};
    HButton btnClose_{clip("btnClose")}, mcNewTip_{clip("mcNewTip")};
    HButton btnOn_{clip("btnOn")};  // replaces btnClose_ when the next chapter is unlocked
    std::unique_ptr<MatchChallengeStarPanel> ticket_;
    std::unique_ptr<PopUpPanel> newTip_;
};

}  // namespace korvale
