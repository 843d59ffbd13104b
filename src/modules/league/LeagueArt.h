#pragma once

#include "data/league/SuperLeague.h"

#include <fmt/format.h>

#include <array>
#include <string>

namespace korvale {

// The leagues' names in file names of pictures.
inline constexpr std::array<const char*, SuperLeague::leagues> leagueArt{"france", "germany", "italy", "spain",
                                                                         "england"};

// Returns the picture of a league's cup: gold in the professional division, silver in the other.
inline std::string leagueCup(std::int32_t league, std::int32_t division) {
    return fmt::format("cup.{}.{}", leagueArt.at(std::size_t(league)), division == 0 ? "gold" : "silver");
}

}  // namespace korvale
