#include "data/UserData.h"
#include "data/tables/LeagueRewardConfig.h"
#include "data/user/UserInfo.h"
#include "modules/league/LeaguePanels.h"
#include "modules/match/MatchPlayManager.h"
#include "modules/result/ResultPanel.h"
#include "ui/Screens.h"
#include "ui/util/DateUtil.h"

#include <algorithm>

namespace korvale {

void challengeInLeague(rt::Scope& scope, std::int32_t kind, std::int32_t opponent) {
    wire::PVPLeaguePreChallengeReqMsg request;
    request.set_type(kind);
    request.set_t_id(opponent);
    net().call(scope, request, [](const wire::PVPLeaguePreChallengeRspMsg& match) {
        UserData::instance().isLeague = true;
        MatchPlayManager::instance().playBattle(
            match.battle_id(),
            [](const wire::PVPLeaguePreChallengeRspMsg& match) {
                UserData::instance().isLeague = false;
                ResultPanel::instance().showResult(match);
            },
            match);
    });
}

SuperLeagueMatchPanel::SuperLeagueMatchPanel()
    : LeaguePanel("assets.superleague.MatchSkin"),
      news_(clip("container"), {.padding = 4, .selectable = false}, "assets.superleague.NewsItem",
            [](BaseView& row, const wire::NewMsg& news) {
                row.text("txtNews").setText(news.content());
                row.text("txtAgree").setText(std::to_string(news.goods()));
            }) {
    news_.clicked.connect(scope_, [this](int index) { agree(index); });
}

void SuperLeagueMatchPanel::enter() {
    const bool drawing = PVPLeagueData::instance().phase() == LeaguePhase::Draw;
    part("drawlots").setVisible(drawing);
    part("match").setVisible(!drawing);
    part("container").setVisible(!drawing);
    net().call(shown_, wire::PVPLeagueCurrentMatchReqMsg(),
               [this](const wire::PVPLeagueCurrentMatchRspMsg& match) { show(match); }, {.errorBox = false});
    net().call(shown_, wire::PVPLeagueObtainNewsReqMsg(),
               [this](const wire::PVPLeagueObtainNewsRspMsg& news) {
                   news_.setData({news.msgs().begin(), news.msgs().end()});
               },
               {.errorBox = false});
}

void SuperLeagueMatchPanel::show(const wire::PVPLeagueCurrentMatchRspMsg& match) {
    const LeaguePlace place{match.jobs(), match.league_type(), match.team_id()};
    const bool played = match.self_score() >= 0;
    text("match/txtLTeam").setText(match.self_name());
    text("match/txtRTeam").setText(match.target_name());
    text("match/txtLFight").setText(std::to_string(match.self_fight()));
    text("match/txtRFight").setText(std::to_string(match.target_fight()));
    text("match/txtContent")
        .setText(fmt::format("{} ： {}",
                             place.isChampions() ? "冠赛"
                             : place.isCup()     ? "杯赛"
                                                 : "联赛",
                             match.type() == 0 ? "客场" : "主场"));
    text("match/txtScore")
        .setText(played ? fmt::format("{} : {}", match.self_score(), match.target_score()) : "待开赛");
    text("match/txtScore").setTextColour(played ? 0xF9D906 : 0xF4F7FA);
    const int won = (match.self_score() > match.target_score()) - (match.self_score() < match.target_score());
    const auto* award = LeagueAllRewardConfig::instance().getAllReward(
        match.jobs(), match.league_type() < 5 ? 0 : match.league_type(), match.type(), won);
    text("match/txtAward").setText(award && !award->awards.empty() ? std::to_string(award->awards.front().num) : "");
    left_.show(UserInfo::getBigIconUrl(match.self_icon()));
    right_.show(UserInfo::getBigIconUrl(match.target_icon()));
    showForm(*this, "match/s", match.s_recent());
    showForm(*this, "match/t", match.t_recent());
}

void SuperLeagueMatchPanel::agree(int index) {
    wire::PVPLeagueAgreeNewsReqMsg request;
    request.set_id(news_[index].id());
    net().call(scope_, request, [this, news = news_[index]](const wire::PVPLeagueAgreeNewsRspMsg& answer) mutable {
        news.set_goods(answer.goods());
        news_.setEntry(std::move(news));
    });
}

SuperLeagueSchedulePanel::SuperLeagueSchedulePanel(bool cup)
    : LeaguePanel("assets.superleague.ScheduleSkin"),
      cup_(cup),
      list_(clip("container"), {.padding = 4, .selectable = false}, "assets.superleague.ScheduleItem",
            [this](TwoFacesRow& row, const Row& match) { fill(row, match); }) {
    btnNext_.clicked.connect(scope_, [this] { showDay(day_ + 1); });
    btnLast_.clicked.connect(scope_, [this] { showDay(day_ - 1); });
    list_.clicked.connect(scope_, [this](int index) { challenge(list_[index]); });
}

void SuperLeagueSchedulePanel::enter() {
    const SelfUserInfo& user = UserData::instance().userInfo;
    text("txtName").setText(user.name);
    icon_.show(UserInfo::getBigIconUrl(user.icon));
    if (cup_)
        net().call(shown_, wire::PVPLeagueCupTeamReqMsg(),
                   [this](const wire::PVPLeagueCupTeamRspMsg& info) { take(info); });
    else
        net().call(shown_, wire::PVPLeagueFiveInfoReqMsg(),
                   [this](const wire::PVPLeagueFiveInfoRspMsg& info) { take(info); },
                   {.failed = [](const CallFailure&) { SimpleTips::showTips("你没有联赛的赛程"); }, .errorBox = false});
    seconds_.countUp(0, [this](int) {
        const std::int64_t left = DateUtil::remainingSeconds(rested_);
        text("txtCold").setText(left > 0 ? fmt::format("下次挑战 {:02}: {:02}", left / 60 % 60, left % 60) : "");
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
                            .state = match.statu() == -2   ? 4
                                     : match.statu() == -1 ? 2
                                     : match.statu() == 0  ? 1
                                                           : 3,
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
                            .state = match.left_goal() >= 0    ? 2
                                     : match.left_goal() == -2 ? 4
                                                               : 3,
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
    std::vector<Row> matches;
    std::ranges::copy_if(matches_, std::back_inserter(matches), [this](const Row& match) { return match.day == day_; });
    list_.setData(std::move(matches));
}

// A match whose time has come can be challenged.
void SuperLeagueSchedulePanel::fill(TwoFacesRow& row, const Row& match) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    const std::int64_t left = match.state == 3 ? DateUtil::remainingSeconds(match.time) : 0;
    const int state = match.state == 3 && left <= 0 ? 1 : match.state;
    row.text("nameL").setText(user.name);
    row.text("nameR").setText(match.name);
    row.text("fightL").setText(std::to_string(match.ownFight));
    row.text("fightR").setText(std::to_string(match.fight));
    row.clip("mcStatu").gotoAndStop(state);
    row.text("scoreTxt")
        .setText(state == 2   ? fmt::format("{} : {}", match.goals, match.against)
                 : state == 3 ? fmt::format("{:02}: {:02}", left / 60 % 60, left % 60)
                              : "");
    row.left.show(UserInfo::getIconUrl(user.icon));
    row.right.show(UserInfo::getIconUrl(match.icon));
}

void SuperLeagueSchedulePanel::challenge(const Row& match) {
    if (match.state == 2 || match.state == 4 || (match.state == 3 && DateUtil::remainingSeconds(match.time) > 0))
        return;
    if (DateUtil::remainingSeconds(rested_) > 0) return SimpleTips::showTips("当前不可挑战");
    challengeInLeague(scope_, cup_ ? 1 : 0, match.id);
}

}  // namespace korvale
