#pragma once

#include "data/league/SuperLeague.h"

#include <fmt/format.h>

#include <array>
#include <string>

namespace korvale {

// The national leagues in the names of their pictures.
inline constexpr std::array<const char*, SuperLeague::leagues> leagueArt{"france", "germany", "italy", "spain",
                                                                         "england"};

// Each league has a cup of its own, gold in the professional division and silver in the other.
inline std::string leagueCup(std::int32_t league, std::int32_t division) {
    return fmt::format("cup.{}.{}", leagueArt.at(std::size_t(league)), division == 0 ? "gold" : "silver");
}

}  // namespace korvale
