#include "modules/league/SuperLeagueSchedulePanel.h"

#include "data/UserData.h"
#include "data/squad/FormationData.h"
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
          [](Row& row, const Match& match) { row.show(match); }) {
    btnNext_.clicked.connect(scope_, [this] { showDay(day_ + 1); });
    btnLast_.clicked.connect(scope_, [this] { showDay(day_ - 1); });
    btnRule_.clicked.connect(scope_, [this] {
        if (!rules_) rules_ = std::make_unique<SuperLeagueRulePop>();
        rules_->open();
    });
}

std::unique_ptr<SuperLeagueSchedulePanel::Row> SuperLeagueSchedulePanel::makeRow() {
    auto row = std::make_unique<Row>();
    row->btnFight.clicked.connect(scope_, [this, &row = *row] { challenge(row); });
    return row;
}

void SuperLeagueSchedulePanel::enter() {
    const SelfUserInfo& user = UserData::instance().userInfo;
    text("txtName").setText(user.name);
    icon_.show(UserInfo::getBigIconUrl(user.icon));
    if (const LineupInfo* lineup = FormationData::instance().superLeagueLineup())
        text("statu").setMarkup(LeagueCondition(*lineup).words());
    if (cup_)
        net().call(shown_, wire::PVPLeagueCupTeamReqMsg(),
                   [this](const wire::PVPLeagueCupTeamRspMsg& info) { take(info); });
    else
        net().call(shown_, wire::PVPLeagueFiveInfoReqMsg(),
                   [this](const wire::PVPLeagueFiveInfoRspMsg& info) { take(info); },
                   {.failed = [](const CallFailure&) { SimpleTips::showTips("你没有联赛的赛程"); }, .errorBox = false});
    seconds_.countUp(0, [this](int) {
        const std::int64_t left = DateUtil::remainingSeconds(rested_);
        text("txtCold").setText(left > 0 ? "下次挑战 " + leagueTime(left) : "");
        list_.refresh();
    });
}

template <class Info>
void SuperLeagueSchedulePanel::showRecord(const Info& info) {
    rested_ = info.self_date();
    text("txtRank").setText(fmt::format("NO.{}", info.rank()));
    text("txtWin").setText(std::to_string(info.win()));
    text("txtDraw").setText(std::to_string(info.draw()));
    text("txtLoss").setText(std::to_string(info.loss()));
    text("txtTime").setText(std::to_string(info.chance()));
}

void SuperLeagueSchedulePanel::take(const wire::PVPLeagueFiveInfoRspMsg& info) {
    showRecord(info);
    matches_.clear();
    for (const wire::FiveInfo& match : info.teams())
        matches_.push_back({.id = match.target_id(),
                            .day = match.day(),
                            .name = match.target_name(),
                            .icon = match.target_icon(),
                            .fight = match.target_fight(),
                            .ownFight = match.self_fight(),
                            .state = match.statu() == -2   ? Match::Missed
                                     : match.statu() == -1 ? Match::Played
                                     : match.statu() == 0  ? Match::Open
                                                           : Match::ToCome,
                            .goals = match.self_goal(),
                            .against = match.target_goal(),
                            .time = match.cooldown()});
    showDay(day_ == 0 ? std::clamp(info.cur_day(), 1, 3) : day_);
}

void SuperLeagueSchedulePanel::take(const wire::PVPLeagueCupTeamRspMsg& info) {
    showRecord(info);
    matches_.clear();
    for (const wire::TeamCup& match : info.home())
        matches_.push_back({.id = match.right_id(),
                            .name = match.right_name(),
                            .icon = match.right_icon(),
                            .fight = match.right_fight(),
                            .ownFight = match.left_fight(),
                            .state = match.left_goal() >= 0    ? Match::Played
                                     : match.left_goal() == -2 ? Match::Missed
                                                               : Match::ToCome,
                            .goals = match.left_goal(),
                            .against = match.right_goal(),
                            .time = match.time()});
    showDay(0);
}

void SuperLeagueSchedulePanel::showDay(int day) {
    constexpr const char* names[] = {"小组赛", "联赛第一轮", "联赛第二轮", "联赛第三轮"};
    day_ = cup_ ? 0 : std::clamp(day, 1, 3);
    text("txtDay").setText(names[day_]);
    btnLast_.setVisible(day_ > 1);
    btnNext_.setVisible(day_ > 0 && day_ < 3);
    std::vector<Match> matches;
    std::ranges::copy_if(matches_, std::back_inserter(matches),
                         [this](const Match& match) { return match.day == day_; });
    list_.setData(std::move(matches));
}

SuperLeagueSchedulePanel::Match::State SuperLeagueSchedulePanel::Match::now() const {
    return state == ToCome && DateUtil::remainingSeconds(time) <= 0 ? Open : state;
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
    score.setVisible(state != Match::Open);
    score.setTextColour(state == Match::Played ? 0xF4F7FA : 0x8FA2B2);
    if (state == Match::Played) score.setText(fmt::format("{} : {}", match.goals, match.against));
    if (state == Match::ToCome) score.setText(leagueTime(DateUtil::remainingSeconds(match.time)));
    if (state == Match::Missed) score.setText("未进行");
    left.show(UserInfo::getIconUrl(user.icon));
    right.show(UserInfo::getIconUrl(match.icon));
}

void SuperLeagueSchedulePanel::challenge(const Row& row) {
    const int index = list_.indexOf(row);
    if (index < 0 || list_[index].now() != Match::Open) return;
    if (DateUtil::remainingSeconds(rested_) > 0) return SimpleTips::showTips("当前不可挑战");
    challenged.emit(cup_ ? Cup : League, list_[index].id);
}

}  // namespace korvale
