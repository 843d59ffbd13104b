/*
 * Fills two panels of the super league. The match panel asks for the current match and the news
 * when it is entered, fills itself from the answers, and sends the player's approval of a news
 * item. The schedule panel turns either the league reply or the cup reply into one list of
 * matches, and showDay() picks the day to display from it. A running timer redraws the cooldown
 * and the rows, so a match can become open to challenge without a new request.
 */
#include "data/squad/FormationData.h"
#include "data/tables/LeagueRewardConfig.h"
#include "data/user/UserInfo.h"
#include "modules/league/LeagueCondition.h"
#include "modules/league/LeaguePanels.h"
#include "modules/league/SignWindow.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/util/DateUtil.h"

#include <algorithm>

namespace korvale {

SuperLeagueMatchPanel::SuperLeagueMatchPanel()
    : LeaguePanel("assets.superleague.MatchSkin"),
      news_(
          clip("container"), {.padding = 4, .selectable = false}, [this] { return makeItem(); },
          [](SuperLeagueNewsItem& item, const wire::NewMsg& news) {
              item.text("txtNews").setText(news.content());
              item.text("zan/txtAgree").setText(std::to_string(news.goods()));
          }) {
    part("match").clicked.connect(scope_, [this](rt::PointerEvent&) { compared.emit(); });
}

std::unique_ptr<SuperLeagueNewsItem> SuperLeagueMatchPanel::makeItem() {
    auto item = std::make_unique<SuperLeagueNewsItem>();
    // The click hands over the item, not a news id, because agree() looks up which entry the item
    // shows at that moment.
    item->zan.clicked.connect(scope_, [this, &item = *item] { agree(item); });
    return item;
}

void SuperLeagueMatchPanel::enter() {
    // While lots are drawn, only the notice for the draw is visible. Both requests below go out
    // all the same.
    const bool drawing = PVPLeagueData::instance().phase() == LeaguePhase::Draw;
    part("drawlots").setVisible(drawing);
    part("match").setVisible(!drawing);
    part("container").setVisible(!drawing);
    if (!drawing) comeOut();
    // A failure of this request or the next one raises no error box, and the panel keeps what it
    // showed before.
    net().call(shown_, wire::PVPLeagueCurrentMatchReqMsg(),
               [this](const wire::PVPLeagueCurrentMatchRspMsg& match) { show(match); }, {.errorBox = false});
    net().call(shown_, wire::PVPLeagueObtainNewsReqMsg(),
               [this](const wire::PVPLeagueObtainNewsRspMsg& news) {
                   news_.setData({news.msgs().begin(), news.msgs().end()});
               },
               {.errorBox = false});
}

// Both captains step forward into the light, and the ball rolls in between them.
void SuperLeagueMatchPanel::comeOut() {
    using enum rt::Property;
    constexpr double stepping = 0.4, rolling = 0.3;
    rt::Tweens& tweens = rt::tweens();
    for (const char* captain : {"match/scene/home", "match/scene/guest"}) {
        rt::DisplayObject& figure = part(captain);
        // from() ends at the figure's present place. Reading y during a running step would make a
        // halfway position the new resting place, so a second entry leaves the scene alone.
        if (tweens.moves(&figure)) return;
        tweens.from(scope_, figure, stepping, {{Y, figure.y() - 12}, {Scale, 0.94}});
    }
    rt::DisplayObject& ball = part("match/scene/ball");
    // The ball needs its own check because it ends at 0.7 s, after the captains have arrived at
    // 0.4 s. The check also covers the light, which has no test of its own and is finished before
    // the ball.
    if (tweens.moves(&ball)) return;
    tweens.from(scope_, part("match/scene/hall/light"), stepping, {{Scale, 0.5}, {Alpha, 0}});
    // The delay equals the captains' stepping time, so the ball starts as they arrive. It makes
    // one full turn on its way down.
    tweens.from(scope_, ball, rolling, {{Y, ball.y() - 34}, {Scale, 0.5}, {Rotation, -360}, {Alpha, 0}},
                {.delay = rt::Seconds(stepping)});
}

void SuperLeagueMatchPanel::show(const wire::PVPLeagueCurrentMatchRspMsg& match) {
    const LeaguePlace place{match.jobs(), match.league_type(), match.team_id()};
    // A negative own score means that the match has not been played. The score text is then empty
    // and txtScore shows in its place.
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
    part("match/txtScore").setVisible(!played);
    text("match/mcScore").setText(played ? fmt::format("{} : {}", match.self_score(), match.target_score()) : "");
    // The sign of the goal difference: 3 to 1 gives 1, 1 to 1 gives 0, and 0 to 2 gives -1.
    const int won = (match.self_score() > match.target_score()) - (match.self_score() < match.target_score());
    // League types below 5 share the reward entries under key 0, while higher ones use their own
    // number: 3 looks up 0, and 6 looks up 6.
    const auto* award = LeagueAllRewardConfig::instance().getAllReward(
        match.jobs(), match.league_type() < 5 ? 0 : match.league_type(), match.type(), won);
    // Only the first award is displayed. A missing entry or an empty award list leaves the text
    // blank.
    text("match/txtAward").setText(award && !award->awards.empty() ? std::to_string(award->awards.front().num) : "");
    left_.show(UserInfo::getBigIconUrl(match.self_icon()));
    right_.show(UserInfo::getBigIconUrl(match.target_icon()));
    showForm(*this, "match/s", match.s_recent());
    showForm(*this, "match/t", match.t_recent());
}

void SuperLeagueMatchPanel::agree(const SuperLeagueNewsItem& item) {
    const int index = news_.indexOf(item);
    // An item that stands for no entry in the list has nothing to approve.
    if (index < 0) return;
    wire::PVPLeagueAgreeNewsReqMsg request;
    request.set_id(news_[index].id());
    // The callback keeps a copy of the entry, not its index, since the list may have been filled
    // anew before the answer arrives. It is mutable because the copy gets the new count and is
    // then moved into the list.
    net().call(scope_, request, [this, news = news_[index]](const wire::PVPLeagueAgreeNewsRspMsg& answer) mutable {
        news.set_goods(answer.goods());
        news_.setEntry(std::move(news));
    });
}

SuperLeagueSchedulePanel::SuperLeagueSchedulePanel(bool cup)
    : LeaguePanel("assets.superleague.ScheduleSkin"),
      cup_(cup),
      list_(
          clip("container"), {.padding = 4, .selectable = false}, [this] { return makeRow(); },
          [](Row& row, const Match& match) { row.show(match); }) {
    // Both day buttons may step past the ends, as showDay() limits the number to 1 to 3.
    btnNext_.clicked.connect(scope_, [this] { showDay(day_ + 1); });
    btnLast_.clicked.connect(scope_, [this] { showDay(day_ - 1); });
    btnRule_.clicked.connect(scope_, [this] {
        // The rules pop-up is built at the first click and reused afterwards.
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
    // An instance serves either the cup or the league. Both answers end in a take() overload that
    // fills matches_, so the code after that point needs few distinctions.
    if (cup_)
        net().call(shown_, wire::PVPLeagueCupTeamReqMsg(),
                   [this](const wire::PVPLeagueCupTeamRspMsg& info) { take(info); });
    else
        net().call(shown_, wire::PVPLeagueFiveInfoReqMsg(),
                   [this](const wire::PVPLeagueFiveInfoRspMsg& info) { take(info); },
                   {.failed = [](const CallFailure&) { SimpleTips::showTips("你没有联赛的赛程"); }, .errorBox = false});
    // The rest is worked out from rested_ at every tick, not counted down, so a new reply takes
    // effect at the next tick. Refreshing the rows updates their waiting times and shows the fight
    // button once a match is due.
    seconds_.countUp(0, [this](int) {
        const std::int64_t left = DateUtil::remainingSeconds(rested_);
        text("txtCold").setText(left > 0 ? "下次挑战 " + leagueTime(left) : "");
        list_.refresh();
    });
}

// A template, since the two replies are different message types that offer the same getters for
// the record.
template <class Info>
void SuperLeagueSchedulePanel::showRecord(const Info& info) {
    // The end of the player's rest. The timer displays it and challenge() refuses to start before
    // it.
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
    // The status decides the state: -2 is missed, -1 is played, 0 is open, and any other value is
    // still to come.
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
    // While day_ is 0, no day has been chosen, so the server's current day is used, limited to 1
    // to 3: a 5 becomes 3. Later replies keep the day the player is looking at.
    showDay(day_ == 0 ? std::clamp(info.cur_day(), 1, 3) : day_);
}

void SuperLeagueSchedulePanel::take(const wire::PVPLeagueCupTeamRspMsg& info) {
    showRecord(info);
    matches_.clear();
    // The player's club is on the left here. No day is given, so the field's default has to equal
    // the 0 that showDay() filters by in a cup. No match is stored as open either: it becomes so
    // in now() when its time has come.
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
    // Day 0 stands for the cup, which has no days to turn, so both buttons stay hidden. In the
    // league, day 1 offers only the next day and day 3 only the previous one.
    day_ = cup_ ? 0 : std::clamp(day, 1, 3);
    text("txtDay").setText(names[day_]);
    btnLast_.setVisible(day_ > 1);
    btnNext_.setVisible(day_ > 0 && day_ < 3);
    std::vector<Match> matches;
    // The filter copies the matches, and matches_ keeps all days, so changing the day needs no
    // request.
    std::ranges::copy_if(matches_, std::back_inserter(matches),
                         [this](const Match& match) { return match.day == day_; });
    list_.setData(std::move(matches));
}

SuperLeagueSchedulePanel::Match::State SuperLeagueSchedulePanel::Match::now() const {
    // A match to come counts as open once no seconds remain. The stored state stays as it was
    // received, so callers have to ask now() and not read state.
    return state == ToCome && DateUtil::remainingSeconds(time) <= 0 ? Open : state;
}

void SuperLeagueSchedulePanel::Row::show(const Match& match) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    // Read once, so that the button and the score agree even if the time runs out during this
    // call.
    const Match::State state = match.now();
    text("nameL").setText(user.name);
    text("nameR").setText(match.name);
    text("fightL").setText(std::to_string(match.ownFight));
    text("fightR").setText(std::to_string(match.fight));
    btnFight.setVisible(state == Match::Open);
    rt::TextField& score = text("scoreTxt");
    // The score field shares its job between result, waiting time and the note for a missed match.
    // An open match hides it, so its old text can stay.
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
    // The state is checked again at the click. A match that is not open is ignored silently, while
    // a running rest is explained by a tip.
    if (index < 0 || list_[index].now() != Match::Open) return;
    if (DateUtil::remainingSeconds(rested_) > 0) return SimpleTips::showTips("当前不可挑战");
    challenged.emit(cup_ ? Cup : League, list_[index].id);
}

}  // namespace korvale
