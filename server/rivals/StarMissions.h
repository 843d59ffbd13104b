#pragma once

#include "server/world/Battles.h"

#include <string>

namespace korvale {
struct LeagueClubVo;
}

namespace korvale::server {

// Whether a match fulfils a mission of the league table, given as text; empty for unknown texts.
std::optional<bool> isFulfilled(const std::string& mission, const Result& result);

// Stars for a match: one per fulfilled mission, but at least one for a victory; none otherwise.
int starsOf(const LeagueClubVo& club, const Result& result);

}  // namespace korvale::server
