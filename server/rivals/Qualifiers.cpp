/*
 * Builds the qualifier ranking in place, in a message kept with the world: accounts without an
 * entry get one, bots' scores are raised to match the day of the season, and the list is sorted
 * and numbered.
 */
#include "server/rivals/Qualifiers.h"

#include "data/league/SuperLeague.h"
#include "server/rivals/LeagueLineup.h"
#include "server/rivals/Season.h"

#include <algorithm>

namespace korvale::server {
namespace {

// The points of a bot. They grow over the season, so that a strong newcomer needs days to overtake all bots.
std::int32_t pointsSoFar(std::int32_t id, std::int32_t day) {
    // Counted in whole victories: a bot 50 ids below `botCount` has 10 * 7 / 14 = 5 of them on day
    // 6 and all 10 on day 13.
    return (botCount - id) / 5 * (day + 1) / Season::length * SuperLeague::pointsForVictory;
}

}  // namespace

google::protobuf::RepeatedPtrField<wire::TeamRank>& qualifiers(Game& game) {
    const std::int32_t day = Season(game).state().day();
    auto& teams = *game.world<wire::PVPLeaguePreRankListInfoRspMsg>().mutable_teams();
    for (const auto& [id, account] : game.accounts.all()) {
        auto entry = std::ranges::find(teams, id, &wire::TeamRank::user_id);
        if (entry == teams.end()) {
            teams.Add()->set_score(0);
            entry = std::prev(teams.end());
        }
        if (account->isBot()) entry->set_score(std::max(entry->score(), pointsSoFar(id, day)));
        leagueManager(game, *account).copyTo(*entry);
    }
    // Managers with equal scores keep their previous order. Ranks start at 0.
    std::stable_sort(teams.pointer_begin(), teams.pointer_end(),
                     [](const wire::TeamRank* a, const wire::TeamRank* b) { return a->score() > b->score(); });
    for (int i = 0; i < teams.size(); ++i) teams[i].set_rank(i);
    return teams;
}

}  // namespace korvale::server
