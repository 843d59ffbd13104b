/*
 * Fetches the star awards already taken, marks them in the shared LeagueStarAwardConfig table,
 * then tells the listeners and the caller.
 */
#include "data/LeagueStarAwards.h"

#include "data/Notifiers.h"
#include "data/tables/LeagueConfig.h"
#include "protocol/Net.h"

#include "match.pb.h"

namespace korvale {

void requestClaimedStarAwards(rt::Scope& scope, std::function<void()> marked) {
    net().call(scope, wire::LeagueStarAwardReqMsg(),
               [marked = std::move(marked)](const wire::LeagueStarAwardRspMsg& answer) {
                   for (const auto& league : answer.league_star_awards())
                       for (const std::int32_t stars : league.now_star_awards())
                           LeagueStarAwardConfig::instance().markTaken(league.league_id(), stars);
                   // Follows the whole loop, so that listeners reading the table find all marks
                   // set. `marked` is called unchecked and must not be empty.
                   announce(CopyNotifier::e().onUpdateCopy);
                   marked();
               });
}

}  // namespace korvale
