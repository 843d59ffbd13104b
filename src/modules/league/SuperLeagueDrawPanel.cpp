/*
 * Shows the clubs in the draw with their groups, counts down to its start or end, and lets the
 * player draw a group while it runs. enter loads the times and clubs, then showTime derives the
 * texts and the button from start_, end_ and drawn_. After a successful draw the result pops up
 * and enter runs again to load the new state.
 */
#include "modules/league/SuperLeagueDrawPanel.h"

#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/league/SignWindow.h"
#include "ui/util/DateUtil.h"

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
                 // A negative group means not drawn yet and leaves the text blank. Group 0 is A,
                 // and the letters start again at A when the number reaches SuperLeague::groups.
                 row.text("group").setText(
                     team.group() < 0 ? "" : std::string(1, char('A' + team.group() % SuperLeague::groups)));
                 row.part("mark").setVisible(team.id() == UserData::instance().userInfo.id);
                 row.icon.show(UserInfo::getIconUrl(team.icon()));
             }) {
    drawButton_.setVisible(false);  // until the draw is loaded
    drawButton_.clicked.connect(scope_, [this] { draw(); });
}

void SuperLeagueDrawPanel::draw() {
    const auto drawn = [this](const wire::PVPLeagueDrawRspMsg& answer) {
        // Works on a copy with the new group, so the result can be shown before the season data is
        // requested again.
        LeaguePlace place = PVPLeagueData::instance().place();
        place.teamId = answer.group();
        result_.show(place);
        PVPLeagueData::instance().requestPlace();
        enter();
    };
    net().call(scope_, wire::PVPLeagueDrawReqMsg(), drawn, silentRefusal());
}

void SuperLeagueDrawPanel::enter() {
    const LeaguePlace place = PVPLeagueData::instance().place();
    clip("head").gotoAndStop(place.isChampions() ? 2 : 1);
    // Captures the place by value, so the answer is filtered by the place that held when it was
    // requested.
    const auto answered = [this, place](const wire::PVPLeagueDrawResultRspMsg& answer) {
        start_ = place.jobs == 0 ? answer.job_draw_start_time() : answer.half_job_draw_start_time();
        end_ = place.jobs == 0 ? answer.job_draw_end_time() : answer.half_job_draw_end_time();
        // Stays true if the player's club isn't in the list, which keeps the draw button hidden. A
        // negative group in its entry makes it false.
        drawn_ = true;
        std::vector<wire::TeamDraw> teams;
        for (const wire::TeamDraw& team : answer.teams()) {
            if (team.jobs() != place.jobs || team.league_type() != place.leagueType) continue;
            teams.push_back(team);
            if (team.id() == UserData::instance().userInfo.id) drawn_ = team.group() >= 0;
        }
        teams_.setData(std::move(teams));
        // Shown once at once, then again at each count, so the texts and button change when the
        // draw starts or ends.
        showTime();
        seconds_.countUp(0, [this](int) { showTime(); });
    };
    net().call(shown_, wire::PVPLeagueDrawResultReqMsg(), answered, silentRefusal());
}

void SuperLeagueDrawPanel::showTime() {
    const std::int64_t toStart = DateUtil::remainingSeconds(start_), toEnd = DateUtil::remainingSeconds(end_);
    // With 90 seconds to the start, the countdown shows 90 and the button is hidden. After the
    // start it counts to the end, and once both are 0 or less it is blank.
    const bool running = toStart <= 0 && toEnd > 0;
    text("statu").setText(toStart > 0 ? "晋级名单" : running ? "抽签中..." : "");
    text("control").setText(toStart > 0 ? "开启/" : running ? "截止/" : "已结束");
    text("countDown").setText(toStart > 0 ? leagueTime(toStart) : running ? leagueTime(toEnd) : "");
    drawButton_.setVisible(running && !drawn_);
}

}  // namespace korvale
