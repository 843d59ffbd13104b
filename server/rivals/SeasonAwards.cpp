#include "data/league/PVPLeagueData.h"
#include "data/tables/league/LeagueRewardConfig.h"
#include "server/rivals/Season.h"
#include "server/rules/Mail.h"

#include <fmt/format.h>

#include <map>

// The awards of a season for players.
namespace korvale::server {
namespace {

constexpr const char* sender = "超级联赛奖励";

}  // namespace

// Matches that a player hasn't played himself earn him something too.
void Season::payFor(const std::vector<const kept::Fixture*>& matches) {
    std::map<std::int32_t, std::map<std::int32_t, std::uint32_t>> earned;  // by the accounts, then by the goods
    for (const kept::Fixture* match : matches)
        for (const bool home : {true, false}) {
            const std::int32_t id = home ? match->home() : match->away();
            if (game_.accounts.byId(id)->computer()) continue;
            const int result = resultOf(match->home_goals(), match->away_goals()) * (home ? 1 : -1);
            const auto* award =
                LeagueAllRewardConfig::instance().getAllReward(match->division(), match->competition(), 0, result);
            for (const GoodsInfo& goods : award ? award->awards : std::vector<GoodsInfo>())
                earned[id][goods.srcID] += goods.num;
        }
    for (const auto& [id, all] : earned) {
        std::vector<GoodsInfo> goods;
        for (const auto& [srcID, num] : all) goods.emplace_back(srcID).num = num;
        sendMail(game_, *game_.accounts.byId(id), sender, "你的球队完成了今天的比赛，这是比赛奖励。", goods);
    }
}

void Season::payLeagues() {
    for (const kept::Entrant& club : state_.entrants()) {
        Account& account = *game_.accounts.byId(club.team().user_id());
        if (account.computer()) continue;
        const auto league = table(club.division(), club.league(), club.half());
        const int rank = std::ranges::find(league, &club, &Standing::club)->rank;
        for (const LeagueRewardVo& band : LeagueRewardConfig::instance().rewards()) {
            if (band.leagueType != club.league() || band.jobs != club.division() || rank < band.startLevel ||
                rank > band.endLevel)
                continue;
            std::vector<GoodsInfo> goods;
            for (const ConsumeVo& award : band.rewardInfo) goods.push_back(award.toGoods());
            sendMail(game_, account, sender, fmt::format("你的球队在联赛中获得第{}名。", rank), goods);
        }
    }
}

// The cup goes to the winner of the final, transfer money to both. Who has won his league too stands above all.
void Season::payCups() {
    constexpr std::uint32_t forWinner = 3000, forOther = 1500;
    for (const kept::Fixture& match : state_.fixtures()) {
        if (!SuperLeague::isFinal(match.competition())) continue;
        const std::int32_t division = match.division();
        const bool champions = SuperLeague::isChampions(match.competition());
        const std::int32_t trophy = (champions ? SuperLeague::championsTrophies : SuperLeague::cupTrophies)[division];
        const std::string name = LeaguePlace::divisionName(division) + (champions ? "冠军联赛" : "杯赛");
        const std::int32_t winner = winners(division, match.competition()).front();
        for (const std::int32_t id : {match.home(), match.away()}) {
            Account& account = *game_.accounts.byId(id);
            if (account.computer()) continue;
            const bool won = id == winner;
            std::vector<GoodsInfo> goods;
            if (won) goods.emplace_back(trophy);
            goods.emplace_back(goods::TransferGold, won ? forWinner : forOther);
            const kept::Entrant& club = *find(id);
            const bool wonLeague = table(club.division(), club.league(), club.half()).front().club == &club;
            if (won && champions && division == 0 && wonLeague) goods.emplace_back(SuperLeague::worldTrophy);
            sendMail(game_, account, sender, fmt::format("你的球队在{}决赛中{}。", name, won ? "夺冠" : "获得亚军"),
                     goods);
        }
    }
}

}  // namespace korvale::server
