/*
 * Books the player's career progress from the server's list of clubs into the tables of
 * LeagueConfig, then announces the change.
 */
#include "data/league/LeagueClubData.h"

#include "data/Entries.h"
#include "data/Notifiers.h"
#include "data/tables/league/LeagueConfig.h"

#include "match.pb.h"

#include <algorithm>

namespace korvale {

void LeagueClubData::init(const wire::LeagueClubListRspMsg& message) {
    if (message.err_code() != 0) return;
    LeagueConfig& career = LeagueConfig::instance();
    // The entries are counted one by one below, so a second call on a new day would add to the old
    // counts without this.
    for (LeagueVo& league : career.leagues()) league.passed = 0;
    readEntries(message.league_clubs(), [&](const wire::LeagueClub& entry) {
        LeagueVo* league = career.getLeague(entry.league_id());
        if (!league) throw BadEntry(fmt::format("no league {}", entry.league_id()));
        ++league->passed;
        LeagueClubVo* club = career.getLeagueClub(entry.league_id(), entry.club_id());
        if (!club) throw BadEntry(fmt::format("no club {} in league {}", entry.club_id(), entry.league_id()));
        club->stars = std::clamp(entry.star(), 0, club->maxStars());
        club->challengeTimes = entry.challenge_times();
        club->resetTimes = entry.reset_times();
    });
    // The last entry decides which league has been reached, so the order of the message matters.
    if (!message.league_clubs().empty()) career.reachLeague(message.league_clubs().rbegin()->league_id());
    // Derived from the furthest league, so it must follow reachLeague().
    career.furthestLeagueIndex = career.getLeagueIndex(career.furthestLeagueId());
    announce(CopyNotifier::e().onUpdateCopy);
}

}  // namespace korvale
