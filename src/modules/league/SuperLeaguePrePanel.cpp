/*
 * Shows the clubs of the qualifiers as a strip to challenge and, in a pop-up, as a ranking.
 * enter() loads the remaining challenges together with the clubs, and the rows enable their
 * buttons by chances_. challenge() starts no match itself but emits challenged with the id of the
 * chosen club. The ranking asks the server at each opening and splits the player's own club from
 * the list.
 */
#include "modules/league/SuperLeaguePrePanel.h"

#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/Medals.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {

void SuperLeaguePreRankItem::show(const wire::TeamRank& team, int place) {
    // place counts from 0 and is the position in the list, while the printed number is the rank
    // from the server. A row with a medal leaves the number out, and a negative rank reads as not
    // ranked.
    const bool medal = showMedal(clip("medal"), place + 1);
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
            [](SuperLeaguePreRankItem& row, const wire::TeamRank& team, ListRowState place) {
                row.part("bg").setVisible(place.index % 2 != 0);
                row.show(team, place.index);
            }) {}

// The last club in the answer is the player's own.
void SuperLeaguePreRankList::onOpen() {
    // An index like the ones of the list; show() turns it into place 4 for the player's own row.
    constexpr int noMedal = 3;
    list_.clean();
    self_.setVisible(false);
    net().call(
        openScope_, wire::PVPLeaguePreRankListInfoReqMsg(),
        [this](const wire::PVPLeaguePreRankListInfoRspMsg& answer) {
            // Must return here, because both the last element and std::prev() need at least one
            // club.
            if (answer.teams().empty()) return list_.setData({});
            self_.show(*answer.teams().rbegin(), noMedal);
            self_.setVisible(true);
            // Leaves out the last club, which self_ shows already. An answer with one club gives
            // an empty list.
            list_.setData({answer.teams().begin(), std::prev(answer.teams().end())});
        },
        silentRefusal([this](int) { list_.setData({}); }));
}

void SuperLeaguePrePanel::Item::show(const wire::TeamRank& team) {
    constexpr int flagged = 8;
    const bool own = team.user_id() == UserData::instance().userInfo.id;
    text("txtName").setText(team.name());
    text("txtScore").setText(std::to_string(team.score()));
    text("txtFight").setText(std::to_string(team.fight()));
    // The rank counts from 0 here, so rank 0 reads "NO.1", and the flag goes to "NO.1" up to
    // "NO.8".
    text("txtRank").setText(fmt::format("NO.{}", team.rank() + 1));
    part("flag").setVisible(team.rank() >= 0 && team.rank() < flagged);
    part("mcSelf").setVisible(own);
    btnFight.setVisible(!own);
    icon.show(UserInfo::getBigIconUrl(team.icon()));
}

SuperLeaguePrePanel::SuperLeaguePrePanel()
    : LeaguePanel("assets.superleague.PreSkin"),
      teams_(
          clip("container"),
          {.orientation = ListOptions::Orientation::Horizontal,
           .padding = 16,
           .selectable = false,
           .showScrollBar = false},
          [this] { return makeItem(); },
          [this](Item& item, const wire::TeamRank& team) {
              item.show(team);
              item.btnFight.setUsable(chances_ > 0);
          }) {}

std::unique_ptr<SuperLeaguePrePanel::Item> SuperLeaguePrePanel::makeItem() {
    auto item = std::make_unique<Item>();
    item->btnFight.clicked.connect(scope_, [this, &item = *item] { challenge(item); });
    return item;
}

void SuperLeaguePrePanel::challenge(const Item& item) {
    const auto isOwn = [](const wire::TeamRank& team) { return team.user_id() == UserData::instance().userInfo.id; };
    // Whether the player has signed up is judged by the loaded clubs: if none carries his id, he
    // gets a tip instead of a match.
    if (std::ranges::none_of(teams_.data(), isOwn)) return SimpleTips::showTips("您尚未报名参加预选赛，不能挑战玩家！");
    if (const int index = teams_.indexOf(item); index >= 0)
        challenged.emit(SuperLeague::Qualifier, teams_[index].user_id());
}

void SuperLeaguePrePanel::enter() {
    const auto answered = [this](const wire::PVPLeaguePreInfoRspMsg& info) {
        // Must be set before setData(), since the rows read chances_ when they are filled.
        chances_ = info.challenge_times();
        text("txtChance").setText(std::to_string(chances_));
        // Reverses the server's order, so the last club of the answer comes first in the strip.
        teams_.setData({info.teams().rbegin(), info.teams().rend()});
    };
    net().call(shown_, wire::PVPLeaguePreInfoReqMsg(), answered, silentRefusal());
}

}  // namespace korvale
