/*
 * Fills the page of a knockout tie, which has either up to two legs or a single final. enter()
 * asks the server for the tie, keeps the answer in tie_ and draws what stays fixed: both clubs,
 * their form and the cup. showLegs() draws what depends on the clock; the counter seconds_ calls
 * it again, and it reads tie_ instead of asking the server once more.
 */
#include "modules/league/SuperLeagueGroupPanel.h"

#include "data/user/UserInfo.h"
#include "modules/league/SignWindow.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {

SuperLeagueGroupPanel::SuperLeagueGroupPanel() : LeaguePanel("assets.superleague.GroupSkin") {}

void SuperLeagueGroupPanel::enter() {
    const auto answered = [this](const wire::PVPLeagueCupRspMsg& answer) {
        tie_ = answer;
        // The code below needs at least one match: home(0) is read here, and showLegs() takes the
        // last match without a check.
        if (tie_.home().empty()) return;
        const wire::TeamCup& first = tie_.home(0);
        const auto showSide = [this](const std::string& side, const std::string& name, std::int32_t fight,
                                     const auto& recent) {
            part(side).setVisible(true);
            text(side + "/nameTxt").setText(name);
            text(side + "/fight").setText(std::to_string(fight));
            showForm(*this, side + "/dot", recent);
        };
        showSide("left", first.left_name(), first.left_fight(), tie_.recent_self());
        showSide("right", first.right_name(), first.right_fight(), tie_.recent_target());
        clip("cup").gotoAndStop(PVPLeagueData::instance().place().isChampions() ? 1 : 2);
        left_.show(UserInfo::getBigIconUrl(first.left_icon()));
        right_.show(UserInfo::getBigIconUrl(first.right_icon()));
        showLegs();
        seconds_.countUp(0, [this](int) { showLegs(); });
    };
    net().call(shown_, wire::PVPLeagueCupReqMsg(), answered, pageRequest());
}

// The title names the next leg.
void SuperLeagueGroupPanel::showLegs() {
    constexpr const char* rounds[] = {"", "小组赛", "十六强", "八强", "四强", "决赛"};
    // The clamp keeps an unexpected round inside the table: -1 gives the empty name, 7 gives the
    // last one.
    const std::string round = rounds[std::clamp(tie_.round(), 0, 5)];
    const bool final = PVPLeagueData::instance().place().isFinal();
    part("final").setVisible(final);
    part("leg1").setVisible(!final);
    part("leg2").setVisible(!final && tie_.home_size() > 1);
    if (final) {
        text("round").setText(round);
        return showFinal(tie_.home(0));
    }
    // Starts with the last match and walks the legs backwards, so that the earliest leg still to
    // come wins. With both legs ahead, leg 2 is set first and leg 1 replaces it; with leg 1
    // played, leg 2 stays. If no leg is ahead, the title keeps the last match.
    const wire::TeamCup* next = &*tie_.home().rbegin();
    for (int leg = std::min(tie_.home_size(), 2) - 1; leg >= 0; --leg) {
        const std::string name = fmt::format("leg{}", leg + 1);
        const wire::TeamCup& match = tie_.home(leg);
        const std::int64_t left = DateUtil::remainingSeconds(match.time());
        // A negative goal count means that there is no result yet. Such a leg counts as the next
        // one only while its start lies ahead; after that its score line says that it is under
        // way.
        if (match.left_goal() < 0 && left > 0) next = &match;
        text(name + "/session").setText(match.is_home() ? "主场" : "客场");
        text(name + "/score")
            .setText(match.left_goal() >= 0 ? fmt::format("{}  -  {}", match.left_goal(), match.right_goal())
                     : left > 0             ? leagueTime(left)
                                            : "进行中");
    }
    text("round").setText(fmt::format("{}-{}场", round, next->is_home() ? "主" : "客"));
}

// Needs no loop, as a final is one match. Without a result the time line shows the countdown, then
// that the match is under way.
void SuperLeagueGroupPanel::showFinal(const wire::TeamCup& match) {
    const std::int64_t left = DateUtil::remainingSeconds(match.time());
    const bool played = match.left_goal() >= 0;
    text("final/score").setText(played ? fmt::format("{}-{}", match.left_goal(), match.right_goal()) : "VS");
    text("final/time").setText(played ? "已结束" : left > 0 ? leagueTime(left) : "进行中");
}

}  // namespace korvale
