#pragma once

#include "server/match/MatchState.h"

#include <optional>

namespace korvale::server::match {

inline constexpr float atHisBody = 0.6f;  // a keeper gets at such a ball without a dive

// A shot that ends as the task wants it, seen the keeper and all who stand in the way.
struct Shot {
    Kick kick;
    int savedAt = Flight::never;  // the frame of its flight at which the keeper has it
};
std::optional<Shot> findShot(MatchState& world, float least, float most);  // so fast

}  // namespace korvale::server::match
