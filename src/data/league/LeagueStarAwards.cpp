/*
 * Requests the star awards already taken and marks each pair of league and number of stars in
 * LeagueStarAwardConfig; the announcement follows once, after the last mark, so that listeners see
 * the whole table updated.
 */
#include "data/league/LeagueStarAwards.h"

#include "data/Notifiers.h"
#include "data/tables/league/LeagueConfig.h"
#include "protocol/Net.h"

#include "match.pb.h"

namespace korvale {

void requestClaimedStarAwards(rt::Scope& scope, bool errorBox) {
    const auto mark = [](const wire::LeagueStarAwardRspMsg& answer) {
        for (const auto& league : answer.league_star_awards())
            for (const std::int32_t stars : league.now_star_awards())
                LeagueStarAwardConfig::instance().markTaken(league.league_id(), stars);
        announce(CopyNotifier::e().onUpdateCopy);
    };
    net().call(scope, wire::LeagueStarAwardReqMsg(), mark, {.errorBox = errorBox});
}

}  // namespace korvale
