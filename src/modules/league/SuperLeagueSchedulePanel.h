#pragma once

#include "modules/league/LeaguePanel.h"
#include "modules/league/SuperLeagueRules.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"

#include <memory>

namespace korvale {

// The page of the player's matches on the three match days of his league, or in his group. Each opponent can be
// challenged once.
class SuperLeagueSchedulePanel final : public LeaguePanel {
public:
    explicit SuperLeagueSchedulePanel(bool cup);
    void enter() override;

private:
    struct Match {
        enum State { Open, Played, ToCome, Missed };

        explicit Match(const wire::FiveInfo& match);
        explicit Match(const wire::TeamCup& match);
        State now() const;  // ToCome becomes Open or Missed once the time is over

        std::int32_t id, day = 0;  // day is 0 in groups
        std::string name, icon;
        std::int32_t fight, ownFight;
        State state;
        bool lapses = false;  // can't be played once its time is over
        std::int32_t goals, against;
        std::int64_t time;
    };
    class Row final : public TwoFacesRow {
    public:
        Row() : TwoFacesRow("assets.superleague.ScheduleItem") {}
        void show(const Match& match);
        HButton btnFight{clip("btnFight")};
    };

    std::unique_ptr<Row> makeRow();
    void requestLeague();
    void requestGroup();
    template <class Record, class Matches>
    void show(const Record& own, const Matches& matches);
    void showDay(int day);
    void challenge(const Row& row);

    const bool cup_;
    std::vector<Match> matches_;
    int day_ = 0, today_ = 0;
    std::int64_t rested_ = 0;
    HButton btnNext_{clip("btnNext")}, btnLast_{clip("btnLast")}, btnRule_{clip("btnRule")};
    PictureSlot icon_{picture("icon")};
    ScrollList<Row, Match, &Match::id> list_;
    std::unique_ptr<SuperLeagueRulePop> rules_;
};

}  // namespace korvale
