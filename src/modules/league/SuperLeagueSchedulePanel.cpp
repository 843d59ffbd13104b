/*
 * Draws the player's fixtures for one league round or cup group, with his record and rest time,
 * and passes on the opponent he picks. Either server record goes through the show template, which
 * turns its matches into Match values; showDay then filters these by day into the list. End times
 * are stored rather than countdowns: the tick started in enter compares them with the clock again,
 * so buttons and times change without another answer. A tap leaves as the challenged signal.
 */
#include "modules/league/SuperLeagueSchedulePanel.h"

#include "data/ThemeColour.h"
#include "data/squad/FormationData.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/league/LeagueCondition.h"
#include "modules/league/SignWindow.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {

SuperLeagueSchedulePanel::SuperLeagueSchedulePanel(bool cup)
    : LeaguePanel("assets.superleague.ScheduleSkin"),
      cup_(cup),
      list_(
          clip("container"), {.padding = 4, .selectable = false}, [this] { return makeRow(); },
          [this](Row& row, const Match& match) {
              row.show(match);
              row.btnFight.setUsable(DateUtil::remainingSeconds(rested_) <= 0);
          }) {
    btnNext_.clicked.connect(scope_, [this] { showDay(day_ + 1); });
    btnLast_.clicked.connect(scope_, [this] { showDay(day_ - 1); });
    btnRule_.clicked.connect(scope_, [this] {
        if (!rules_) rules_ = std::make_unique<SuperLeagueRulePop>();
        rules_->open();
    });
}

std::unique_ptr<SuperLeagueSchedulePanel::Row> SuperLeagueSchedulePanel::makeRow() {
    auto row = std::make_unique<Row>();
    // Captures the row itself; a reference to the local pointer would dangle after the return.
    row->btnFight.clicked.connect(scope_, [this, &row = *row] { challenge(row); });
    return row;
}

void SuperLeagueSchedulePanel::enter() {
    const SelfUserInfo& user = UserData::instance().userInfo;
    text("txtName").setText(user.name);
    icon_.show(UserInfo::getBigIconUrl(user.icon));
    if (const LineupInfo* lineup = FormationData::instance().superLeagueLineup())
        text("statu").setMarkup(LeagueCondition(*lineup).description());
    cup_ ? requestGroup() : requestLeague();
    seconds_.countUp(0, [this](int) {
        const std::int64_t left = DateUtil::remainingSeconds(rested_);
        text("txtCold").setText(left > 0 ? "下次挑战 " + leagueTime(left) : "");
        list_.refresh();
    });
}

void SuperLeagueSchedulePanel::requestGroup() {
    CallOptions options = pageRequest();
    options.failed = [this](const CallFailure&) { list_.endLoading(); };
    net().call(
        shown_, wire::PVPLeagueCupTeamReqMsg(),
        [this](const wire::PVPLeagueCupTeamRspMsg& group) { show(group, group.home()); }, options);
}

// Shows the current round when a new one has begun.
void SuperLeagueSchedulePanel::requestLeague() {
    // Runs on the stored record at once and on the server's answer later. A rank of 0 or less
    // draws nothing.
    const auto answered = [this](const wire::PVPLeagueFiveInfoRspMsg& league) {
        if (league.rank() <= 0) return;
        // The page jumps only when cur_day differs from the last one seen. With today_ 1 and day_
        // 3, an answer for day 1 leaves the player on round 3, while one for day 2 takes him to
        // round 2.
        if (std::exchange(today_, league.cur_day()) != league.cur_day()) day_ = league.cur_day();
        show(league, league.teams());
    };
    answered(PVPLeagueData::instance().league());
    net().call(shown_, wire::PVPLeagueFiveInfoReqMsg(), answered, silentRefusal());
}

// rested_ and matches_ have to be set before showDay, because the rows are filled from both.
template <class Record, class Matches>
void SuperLeagueSchedulePanel::show(const Record& own, const Matches& matches) {
    rested_ = own.self_date();
    text("txtRank").setText(fmt::format("NO.{}", own.rank()));
    text("txtWin").setText(std::to_string(own.win()));
    text("txtDraw").setText(std::to_string(own.draw()));
    text("txtLoss").setText(std::to_string(own.loss()));
    text("txtTime").setText(std::to_string(own.chance()));
    matches_ = std::vector<Match>(matches.begin(), matches.end());
    showDay(day_);
}

SuperLeagueSchedulePanel::Match::Match(const wire::FiveInfo& match)
    : id(match.target_id()),
      day(match.day()),
      name(match.target_name()),
      icon(match.target_icon()),
      fight(match.target_fight()),
      ownFight(match.self_fight()),
      state(match.statu() == -2   ? Missed
            : match.statu() == -1 ? Played
            : match.statu() == 0  ? Open
                                  : ToCome),
      goals(match.self_goal()),
      against(match.target_goal()),
      time(match.cooldown()) {}

// The player is the left side here, and left_goal carries the state as well as the score: 0 or
// more is a played match, -2 one that turns to Missed instead of Open at its time. day keeps its
// 0, which is what showDay looks for in a group.
SuperLeagueSchedulePanel::Match::Match(const wire::TeamCup& match)
    : id(match.right_id()),
      name(match.right_name()),
      icon(match.right_icon()),
      fight(match.right_fight()),
      ownFight(match.left_fight()),
      state(match.left_goal() >= 0 ? Played : ToCome),
      lapses(match.left_goal() == -2),
      goals(match.left_goal()),
      against(match.right_goal()),
      time(match.time()) {}

void SuperLeagueSchedulePanel::showDay(int day) {
    constexpr const char* names[] = {"小组赛", "联赛第一轮", "联赛第二轮", "联赛第三轮"};
    // Clamping lets the arrow buttons pass day_ + 1 or day_ - 1 unchecked. Day 0 is kept for the
    // cup and hides both arrows.
    day_ = cup_ ? 0 : std::clamp(day, 1, SuperLeague::matchDays);
    text("txtDay").setText(names[day_]);
    btnLast_.setVisible(day_ > 1);
    btnNext_.setVisible(day_ > 0 && day_ < SuperLeague::matchDays);
    std::vector<Match> matches;
    std::ranges::copy_if(matches_, std::back_inserter(matches),
                         [this](const Match& match) { return match.day == day_; });
    list_.setData(std::move(matches));
}

// Only ToCome depends on the clock. With 5 seconds left it stays ToCome; at 0 it becomes Missed if
// lapses is set, otherwise Open.
SuperLeagueSchedulePanel::Match::State SuperLeagueSchedulePanel::Match::now() const {
    if (state != ToCome || DateUtil::remainingSeconds(time) > 0) return state;
    return lapses ? Missed : Open;
}

void SuperLeagueSchedulePanel::Row::show(const Match& match) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    const Match::State state = match.now();
    text("nameL").setText(user.name);
    text("nameR").setText(match.name);
    text("fightL").setText(std::to_string(match.ownFight));
    text("fightR").setText(std::to_string(match.fight));
    btnFight.setVisible(state == Match::Open);
    rt::TextField& score = text("scoreTxt");
    // The score and the button exclude each other, so an Open row may keep an old score text
    // unseen.
    score.setVisible(state != Match::Open);
    score.setTextColour(state == Match::Played ? themeColour("text") : themeColour("text3"));
    if (state == Match::Played) score.setText(fmt::format("{} : {}", match.goals, match.against));
    if (state == Match::ToCome) score.setText(leagueTime(DateUtil::remainingSeconds(match.time)));
    if (state == Match::Missed) score.setText("未进行");
    left.show(UserInfo::getIconUrl(user.icon));
    right.show(UserInfo::getIconUrl(match.icon));
}

void SuperLeagueSchedulePanel::challenge(const Row& row) {
    const int index = list_.indexOf(row);
    // A negative index ends the call before list_ is read with it. The state is taken from the
    // clock again, since it may have changed after the row was drawn.
    if (index < 0 || list_[index].now() != Match::Open) return;
    if (!row.btnFight.usable()) return SimpleTips::showTips("当前不可挑战");
    challenged.emit(cup_ ? SuperLeague::Cup : SuperLeague::League, list_[index].id);
}

}  // namespace korvale
