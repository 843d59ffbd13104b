#include "server/rivals/Qualifiers.h"

#include "data/league/SuperLeague.h"
#include "server/rivals/Managers.h"

#include <algorithm>

namespace korvale::server {

google::protobuf::RepeatedPtrField<wire::TeamRank>& qualifiers(Game& game) {
    auto& teams = *game.world<wire::PVPLeaguePreRankListInfoRspMsg>().mutable_teams();
    for (const auto& [id, account] : game.accounts.all()) {
        auto entry = std::ranges::find(teams, id, &wire::TeamRank::user_id);
        if (entry == teams.end()) {
            teams.Add()->set_score(account->computer() ? (computers - id) / 3 * SuperLeague::pointsForVictory : 0);
            entry = std::prev(teams.end());
        }
        Managers(game).describe(*account).describeIn(*entry);
    }
    std::stable_sort(teams.pointer_begin(), teams.pointer_end(),
                     [](const wire::TeamRank* a, const wire::TeamRank* b) { return a->score() > b->score(); });
    for (int i = 0; i < teams.size(); ++i) teams[i].set_rank(i);
    return teams;
}

}  // namespace korvale::server
