/*
 * Declares a presentation that starts on construction and then runs by itself on timers; its user
 * places skin() on the screen and waits for complete, which comes at the end or after a tap.
 */
#pragma once

#include "data/match/MatchData.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <memory>
#include <string_view>
#include <vector>

namespace korvale {

// The presentation before the kick-off: both captains in the tunnel, then both line-ups on the pitch.
class TeamIntroReport {
public:
    explicit TeamIntroReport(const MatchData& match);

    rt::Signal<> complete;
    rt::Container& skin() const { return *skin_; }

private:
    void finish();
    void dress(std::string_view captain, const PlayerClothVo& kit);
    void showTeam(const MatchTeamData& team, float x);
    void leaveTunnel();
    void showEleven(BaseView& list, const MatchTeamData& team);
    void showMan(rt::Clip& item, const MatchTeamData& team, const MatchPlayerData& player);

    // Read again by the delayed steps, so the match must outlive this object.
    const MatchData& match_;
    std::shared_ptr<rt::Container> skin_ = rt::make<rt::Container>();
    BaseView ground_{"com.fight.animagionbg1"}, slabs_{"assets.match.Slabs"};
    std::vector<std::unique_ptr<BaseView>> teams_;
    BaseView homeList_{"com.fight.list.teamA"}, awayList_{"com.fight.list.teamB"};
    std::vector<std::unique_ptr<PictureSlot>> logos_;
    // Declared last and so destroyed first, which ends timers and tweens before the views they
    // work on are gone.
    rt::Scope scope_;
};

}  // namespace korvale
