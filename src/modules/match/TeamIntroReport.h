#pragma once

#include "data/match/MatchData.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <memory>
#include <vector>

namespace korvale {

// The presentation before the kick-off: both clubs, then their elevens.
class TeamIntroReport {
public:
    explicit TeamIntroReport(const MatchData& match);

    rt::Signal<> complete;
    rt::Container& skin() const { return *skin_; }

private:
    void showTeam(const MatchTeamData& team, float x);
    void showLists();
    void fillList(BaseView& list, const MatchTeamData& team, float x);

    const MatchData& match_;
    std::shared_ptr<rt::Container> skin_ = rt::make<rt::Container>();
    std::vector<std::unique_ptr<BaseView>> teams_;
    BaseView homeList_{"com.fight.list.teamA"}, awayList_{"com.fight.list.teamB"};
    std::vector<std::unique_ptr<PictureSlot>> logos_;
    rt::Scope scope_;
};

}  // namespace korvale
