#pragma once

#include "server/match/MatchState.h"

#include <optional>

namespace korvale::server::match {

inline constexpr float atHisBody = 0.6f;  // closer shots are held without a dive

// A shot with the outcome that the task wants, considering the keeper and everybody in its path.
struct Shot {
    Kick kick;
    int savedAt = Flight::never;  // the frame of its flight at which the keeper has it
};
std::optional<Shot> findShot(MatchState& world, float least, float most);  // `least` and `most` limit its speed

}  // namespace korvale::server::match
