/*
 * Fills the pop-ups of the ladder: the ranking, the log of past matches and the table of daily
 * rewards. The ranking and the log send a request when they open and hand the answer to a
 * scrolling list, while the rewards come from the local RankAwardConfig. The player's own standing
 * is read from LadderData, which may have none, so it is tested for null before use.
 */
#include "modules/pvp/LadderPanels.h"

#include "data/league/LadderData.h"
#include "data/squad/FormationData.h"
#include "data/tables/league/RankAwardConfig.h"
#include "data/user/UserInfo.h"
#include "ui/Screens.h"
#include "ui/util/Medals.h"

#include <algorithm>

namespace korvale {
namespace {

// Fills the line from the player's side, then swaps names, icons and scores if the other club was
// the challenger. The result and the rank text are set before the swap and keep the player's view:
// a match lost 1 to 3 against a challenger reads "3: 1" with won false. An equal score counts as
// not won.
MatchLine ladderLine(const wire::RankRecordMsg& match) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    MatchLine line;
    line.won = match.self_score() > match.target_score();
    line.info = fmt::format("排名{}到{}位", line.won ? "上升" : "下降", match.self_rank());
    line.leftName = user.name, line.leftIcon = user.icon;
    line.rightName = match.target_name(), line.rightIcon = match.target_icon();
    auto left = match.self_score(), right = match.target_score();
    if (!match.is_initiative()) {
        std::swap(line.leftName, line.rightName);
        std::swap(line.leftIcon, line.rightIcon);
        std::swap(left, right);
    }
    line.score = fmt::format("{}: {}", left, right);
    return line;
}

}  // namespace

void RankListItem::show(const wire::RankUserMsg& club, int index) {
    // The medal goes by the position in the list, not by the club's rank, and the number is left
    // blank when showMedal returns true.
    text("tfRank").setText(showMedal(clip("medal"), index + 1) ? "" : std::to_string(club.rank()));
    text("tfName").setText(club.name());
    text("tfLevel").setText(fmt::format("等级 {}", club.level()));
    text("tfFight").setText(std::to_string(club.fighting_capacity()));
    text("tfFormation").setText(FormationData::formationName(club.formation()));
    icon_.show(UserInfo::getIconUrl(club.icon()));
    // Odd indexes get the background. The player's own row passes -1, and -1 % 2 is -1 in C++, so
    // it has one too.
    part("bg").setVisible(index % 2 != 0);
}

RankListView::RankListView()
    : PopUpPanel("com.app.pvp.rankListView"),
      list_(clip("listHolder"), {.padding = 3, .selectable = false},
            [](RankListItem& row, const wire::RankUserMsg& club, ListRowState place) { row.show(club, place.index); }) {
}

void RankListView::onOpen() {
    // Shows the standing that is already known, without waiting for the answer, which refreshes
    // the row again.
    refreshSelfRow();
    LadderData::instance().requestRanking(rt::bound(openScope_, [this](const wire::RankingListRspMsg& ranking) {
        list_.setData({ranking.rank_lists().begin(), ranking.rank_lists().end()});
        refreshSelfRow();
    }));
}

void RankListView::refreshSelfRow() {
    const wire::RankUserMsg* own = LadderData::instance().selfRank();
    self_.setVisible(own != nullptr);
    if (own) self_.show(*own, -1);
}

void RankLogItem::show(const MatchLine& match) {
    text("tfName1").setText(match.leftName);
    text("tfName2").setText(match.rightName);
    text("tfScore").setText(match.score);
    text("tfInfo").setText(match.info);
    clip("result").gotoAndStop(match.won ? 1 : 2);
    left_.show(UserInfo::getIconUrl(match.leftIcon));
    right_.show(UserInfo::getIconUrl(match.rightIcon));
}

RankLogView::RankLogView()
    : PopUpPanel("com.app.pvp.rankLogView"),
      list_(clip("listHolder"), {.padding = 11, .selectable = false},
            [](RankLogItem& row, const MatchLine& match) { row.show(match); }) {}

void RankLogView::onOpen() {
    net().call(openScope_, wire::RankRecordReqMsg(),
               [this](const wire::RankRecordRspMsg& answer) {
                   std::vector<MatchLine> matches;
                   for (const wire::RankRecordMsg& record : answer.records()) matches.push_back(ladderLine(record));
                   // The latest match has to come first, so this relies on the records arriving
                   // with the oldest first.
                   std::ranges::reverse(matches);
                   list_.setData(std::move(matches));
               },
               {.failed = [this](auto&) { list_.endLoading(); }, .errorBox = false});
}

RankRulePanel::RankRulePanel()
    : PopUpPanel("com.app.pvp.rankrule"),
      list_(clip("container"), {.selectable = false}, "com.app.pvp.ruleitem",
            [](BaseView& row, const RankAward* band, ListRowState place) {
                const auto* own = LadderData::instance().selfRank();
                row.text("tfRank").setText(band->rankString);
                row.text("tfDiamond").setText(std::to_string(band->gold));
                row.text("tfEuro").setText(std::to_string(band->euro));
                row.text("tfTianti").setText(std::to_string(band->rankIntegral));
                row.part("bg").setVisible(place.index % 2 == 0);
                showMedal(row.clip("medal"), band->rank);
                // Compares addresses, not values, so bandOf must return a pointer to the same
                // element that onOpen put in the list.
                row.part("self").setVisible(own && RankAwardConfig::instance().bandOf(own->rank()) == band);
            }) {}

void RankRulePanel::onOpen() {
    const LadderData& ladder = LadderData::instance();
    const wire::RankUserMsg* own = ladder.selfRank();
    badge_.show(UserInfo::getBigIconUrl(UserData::instance().userInfo.icon));
    text("txtRankNow").setText(own ? std::to_string(own->rank()) : "-");
    text("txtRankMax").setText(ladder.list() ? std::to_string(ladder.list()->self_max_rank()) : "-");
    // A known rank may still have no band, so the rewards test band and not own.
    const RankAward* band = own ? RankAwardConfig::instance().bandOf(own->rank()) : nullptr;
    text("txtDiamond").setText(band ? std::to_string(band->gold) : " 0");
    text("txtEuro").setText(band ? std::to_string(band->euro) : " 0");
    text("txtPoint").setText(band ? std::to_string(band->rankIntegral) : " 0");
    std::vector<const RankAward*> bands;
    // Taken by reference because the list keeps the addresses; a copy would leave it with pointers
    // to a dead local.
    for (const RankAward& each : RankAwardConfig::instance().bands()) bands.push_back(&each);
    list_.setData(std::move(bands));
    // The own row is the last but one, below the better ones.
    if (band) list_.showIndex(std::min(list_.indexOf(band) + 1, list_.count() - 1));
}

}  // namespace korvale
