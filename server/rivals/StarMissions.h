#pragma once

#include "server/world/Battles.h"

#include <string>

namespace korvale {
struct LeagueClubVo;
}

namespace korvale::server {

// Whether a match has earned the star that a mission of the league table names in words; nothing for words that no
// rule knows.
std::optional<bool> isFulfilled(const std::string& mission, const Result& result);

// Stars for a match: one for each mission of the club that it fulfils; none without a victory.
int starsOf(const LeagueClubVo& club, const Result& result);

}  // namespace korvale::server
