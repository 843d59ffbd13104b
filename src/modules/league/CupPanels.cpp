/*
 * Fills the cup and qualifier pages of the super league and their pop-ups. On enter() a page sends
 * its request under shown_ and shows itself from the answer; leave() ends that scope, so a late
 * answer does not touch a page that was left. Pages with times keep what they need from the answer
 * and redraw it on the ticks of seconds_, without asking again. A challenge is only emitted as a
 * signal, for others to play the match.
 */
#include "data/user/UserInfo.h"
#include "modules/league/LeaguePanels.h"
#include "modules/league/SignWindow.h"
#include "ui/Screens.h"
#include "ui/util/DateUtil.h"

#include <algorithm>

namespace korvale {

void SuperLeagueSignResultView::show(const LeaguePlace& place) {
    text("team").setText(LeaguePlace::groupName(place.teamId));
    text("content").setText(place.title());
    open();
}

SuperLeagueDrawPanel::SuperLeagueDrawPanel()
    : LeaguePanel("assets.superleague.DrawSkin"),
      teams_(clip("drawContent"), {.colNum = 4, .padding = 6, .selectable = false}, "assets.superleague.DrawItem",
             [](FaceRow& row, const wire::TeamDraw& team) {
                 row.text("team").setText(team.name());
                 // Groups are lettered in rounds of eight: 0 is A, 7 is H, and 10 gives 10 % 8 =
                 // 2, so C. A negative group means not drawn yet and stays blank.
                 row.text("group").setText(team.group() < 0 ? "" : std::string(1, char('A' + team.group() % 8)));
                 row.part("mark").setVisible(team.id() == UserData::instance().userInfo.id);
                 row.icon.show(UserInfo::getIconUrl(team.icon()));
             }) {
    drawButton_.clicked.connect(scope_, [this] { draw(); });
}

void SuperLeagueDrawPanel::draw() {
    // Bound to scope_, which leave() does not end, unlike the requests made in enter().
    net().call(scope_, wire::PVPLeagueDrawReqMsg(), [this](const wire::PVPLeagueDrawRspMsg& answer) {
        // The stored place does not know the new group yet, so a copy gets it from the answer for
        // the pop-up. Then the stored place is requested anew and the list reloaded.
        LeaguePlace place = PVPLeagueData::instance().place();
        place.teamId = answer.group();
        result_.show(place);
        PVPLeagueData::instance().requestPlace();
        enter();
    });
}

void SuperLeagueDrawPanel::enter() {
    const LeaguePlace place = PVPLeagueData::instance().place();
    clip("head").gotoAndStop(place.isChampions() ? 2 : 1);
    // The place is captured by value, so the answer is filtered by the same division and league
    // that chose the frame above.
    net().call(shown_, wire::PVPLeagueDrawResultReqMsg(), [this, place](const wire::PVPLeagueDrawResultRspMsg& answer) {
        start_ = place.jobs == 0 ? answer.job_draw_start_time() : answer.half_job_draw_start_time();
        end_ = place.jobs == 0 ? answer.job_draw_end_time() : answer.half_job_draw_end_time();
        // Assume the draw is done, so that a player whose club is not in this list never gets the
        // button. Only an own club with a negative group sets it to false.
        drawn_ = true;
        std::vector<wire::TeamDraw> teams;
        for (const wire::TeamDraw& team : answer.teams()) {
            if (team.jobs() != place.jobs || team.league_type() != place.leagueType) continue;
            teams.push_back(team);
            if (team.id() == UserData::instance().userInfo.id) drawn_ = team.group() >= 0;
        }
        teams_.setData(std::move(teams));
        showTime();
        // The repetition lets the texts and the button change when start_ or end_ passes while the
        // page is open.
        seconds_.countUp(0, [this](int) { showTime(); });
    });
}

// Three phases: before the start it counts down to the start, while the draw runs to its end, and
// afterwards the countdown is empty. With 90 seconds to the start the button stays hidden even if
// the player has not drawn.
void SuperLeagueDrawPanel::showTime() {
    const std::int64_t toStart = DateUtil::remainingSeconds(start_), toEnd = DateUtil::remainingSeconds(end_);
    const bool running = toStart <= 0 && toEnd > 0;
    text("statu").setText(toStart > 0 ? "晋级名单" : running ? "抽签中..." : "");
    text("control").setText(toStart > 0 ? "开启/" : running ? "截止/" : "已结束");
    text("countDown").setText(toStart > 0 ? leagueTime(toStart) : running ? leagueTime(toEnd) : "");
    drawButton_.setVisible(running && !drawn_);
}

SuperLeagueGroupPanel::SuperLeagueGroupPanel() : LeaguePanel("assets.superleague.GroupSkin") {}

void SuperLeagueGroupPanel::enter() {
    net().call(shown_, wire::PVPLeagueCupReqMsg(), [this](const wire::PVPLeagueCupRspMsg& answer) {
        // Kept as a member because showLegs() reads it again on each tick.
        tie_ = answer;
        // home(0) here and in showLegs() needs at least one match. Without one the texts stay as
        // they are and no ticking starts.
        if (tie_.home().empty()) return;
        const wire::TeamCup& first = tie_.home(0);
        text("nameL").setText(first.left_name());
        text("nameR").setText(first.right_name());
        text("fightL").setText(std::to_string(first.left_fight()));
        text("fightR").setText(std::to_string(first.right_fight()));
        clip("cup").gotoAndStop(PVPLeagueData::instance().place().isChampions() ? 1 : 2);
        left_.show(UserInfo::getBigIconUrl(first.left_icon()));
        right_.show(UserInfo::getBigIconUrl(first.right_icon()));
        // Dots "s0" to "s4" are the own form, "t0" to "t4" the opponent's. A result of 1 gives
        // frame 2 - 1 = 1, -1 gives frame 3, and a missing one frame 4.
        showForm(*this, "s", tie_.recent_self());
        showForm(*this, "t", tie_.recent_target());
        showLegs();
        seconds_.countUp(0, [this](int) { showLegs(); });
    });
}

// The headline tells where the next leg is played.
void SuperLeagueGroupPanel::showLegs() {
    constexpr const char* rounds[] = {"", "小组赛", "十六强", "八强", "四强", "决赛"};
    // Clamped to the table: a round of 7 reads as the final, a negative one as an empty name.
    const std::string round = rounds[std::clamp(tie_.round(), 0, 5)];
    const bool final = PVPLeagueData::instance().place().isFinal();
    part("final").setVisible(final);
    part("leg1").setVisible(!final);
    part("leg2").setVisible(!final && tie_.home_size() > 1);
    if (final) {
        text("round").setText(round);
        return showFinal(tie_.home(0));
    }
    // Starts with the last match, which stays if no leg lies ahead. The loop runs backwards, so
    // that the earlier of two coming legs wins: with both ahead, leg 2 is set first and then
    // replaced by leg 1.
    const wire::TeamCup* next = &*tie_.home().rbegin();
    for (int leg = std::min(tie_.home_size(), 2) - 1; leg >= 0; --leg) {
        const std::string name = fmt::format("leg{}", leg + 1);
        const wire::TeamCup& match = tie_.home(leg);
        const std::int64_t left = DateUtil::remainingSeconds(match.time());
        // Negative goals mean that there is no result yet. A leg whose time has come without a
        // result counts as running and is not the next one.
        if (match.left_goal() < 0 && left > 0) next = &match;
        text(name + "/session").setText(match.is_home() ? "主场" : "客场");
        text(name + "/score")
            .setText(match.left_goal() >= 0 ? fmt::format("{}  -  {}", match.left_goal(), match.right_goal())
                     : left > 0             ? leagueTime(left)
                                            : "进行中");
    }
    // For round 3 with an away leg next this gives "八强-客场".
    text("round").setText(fmt::format("{}-{}场", round, next->is_home() ? "主" : "客"));
}

// Called by showLegs() on each tick, so "VS" and the time left give way to the running state by
// themselves.
void SuperLeagueGroupPanel::showFinal(const wire::TeamCup& match) {
    const std::int64_t left = DateUtil::remainingSeconds(match.time());
    const bool played = match.left_goal() >= 0;
    text("final/score").setText(played ? fmt::format("{}-{}", match.left_goal(), match.right_goal()) : "VS");
    text("final/time").setText(played ? "已结束" : left > 0 ? leagueTime(left) : "进行中");
}

void SuperLeaguePreRankItem::show(const wire::TeamRank& team, int place) {
    // `place` counts from 0: places 0 to 2 show medal frames 1 to 3 in place of a number. From 3
    // on the rank is written out, or "未上榜" if it is negative.
    const bool medal = place < 3;
    clip("medal").setVisible(medal);
    if (medal) clip("medal").gotoAndStop(place + 1);
    text("tfRank").setText(medal ? "" : team.rank() < 0 ? "未上榜" : std::to_string(team.rank()));
    text("tfName").setText(team.name());
    text("tfLevel").setText(fmt::format("等级 {}", team.level()));
    text("tfFight").setText(std::to_string(team.fight()));
    text("tfScore").setText(std::to_string(team.score()));
    icon_.show(UserInfo::getIconUrl(team.icon()));
}

SuperLeaguePreRankList::SuperLeaguePreRankList()
    : PopUpPanel("assets.superleague.preRankListView"),
      list_(clip("listHolder"), {.padding = 3, .selectable = false},
            [](SuperLeaguePreRankItem& row, const wire::TeamRank& team, ListPlace place) {
                row.part("bg").setVisible(place.index % 2 != 0);
                row.show(team, place.index);
            }) {}

// The last one in the answer is the player's own club.
void SuperLeaguePreRankList::onOpen() {
    // The first place without a medal. It makes the own row show its rank as text, even for a club
    // among the first three.
    constexpr int noMedal = 3;
    // Emptied before the request, so that nothing old is shown while waiting. After a failure,
    // which shows no error box, or an empty answer it stays empty.
    list_.clean();
    self_.setVisible(false);
    net().call(onStage_, wire::PVPLeaguePreRankListInfoReqMsg(),
               [this](const wire::PVPLeaguePreRankListInfoRspMsg& answer) {
                   if (answer.teams().empty()) return;
                   self_.show(*answer.teams().rbegin(), noMedal);
                   self_.setVisible(true);
                   // All but the last: of five clubs sent, four are listed and the fifth is the
                   // own row.
                   list_.setData({answer.teams().begin(), std::prev(answer.teams().end())});
               },
               {.errorBox = false});
}

void SuperLeaguePrePanel::Item::show(const wire::TeamRank& team) {
    constexpr int flagged = 8;
    const bool own = team.user_id() == UserData::instance().userInfo.id;
    text("txtName").setText(team.name());
    text("txtScore").setText(std::to_string(team.score()));
    text("txtFight").setText(std::to_string(team.fight()));
    text("txtRank").setText(fmt::format("NO.{}", team.rank() + 1));
    // Ranks count from 0 here, so ranks 0 to 7, written NO.1 to NO.8, carry the flag.
    part("flag").setVisible(team.rank() >= 0 && team.rank() < flagged);
    part("mcSelf").setVisible(own);
    btnFight.setVisible(!own);
    icon.show(UserInfo::getBigIconUrl(team.icon()));
}

SuperLeaguePrePanel::SuperLeaguePrePanel()
    : LeaguePanel("assets.superleague.PreSkin"),
      teams_(
          clip("container"), {.way = ListLook::Way::Across, .padding = 16, .selectable = false, .showPageDots = false},
          [this] { return makeItem(); }, [](Item& item, const wire::TeamRank& team) { item.show(team); }) {}

std::unique_ptr<SuperLeaguePrePanel::Item> SuperLeaguePrePanel::makeItem() {
    auto item = std::make_unique<Item>();
    // Captures the item itself, not the local pointer, which is gone once the item is returned.
    item->btnFight.clicked.connect(scope_, [this, &item = *item] { challenge(item); });
    return item;
}

void SuperLeaguePrePanel::challenge(const Item& item) {
    const auto isOwn = [](const wire::TeamRank& team) { return team.user_id() == UserData::instance().userInfo.id; };
    // The own club must be among those listed; if not, a tip appears and nothing is emitted.
    if (std::ranges::none_of(teams_.data(), isOwn)) return SimpleTips::showTips("您尚未报名参加预选赛，不能挑战玩家！");
    // The opponent is looked up at the click, by what the row shows then. A row without an entry
    // emits nothing.
    if (const int index = teams_.indexOf(item); index >= 0) challenged.emit(Qualifier, teams_[index].user_id());
}

void SuperLeaguePrePanel::enter() {
    net().call(shown_, wire::PVPLeaguePreInfoReqMsg(), [this](const wire::PVPLeaguePreInfoRspMsg& info) {
        text("txtChance").setText(std::to_string(info.challenge_times()));
        // Shown in reverse order: the last club in the answer comes first.
        teams_.setData({info.teams().rbegin(), info.teams().rend()});
    });
}

}  // namespace korvale
