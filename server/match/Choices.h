#pragma once

#include "server/match/MatchState.h"

#include <array>

namespace korvale::server::match {

inline constexpr float minCarryTime = 0.2f;  // until the next decision
inline constexpr int maxChoices = 10;

// Choices of the man with the ball, the best first.
struct Choices {
    std::array<Choice, maxChoices> list;
    int count = 0;

    void add(const Choice& choice);
};

// Choices that serve the task. `firstTime`: the ball has just reached him and still has its speed.
Choices considerAttack(MatchState& world, bool firstTime);

// Choices that lose the ball: passes that the other side will cut out, and ways to get there.
Choices considerTurnover(MatchState& world, bool firstTime);

}  // namespace korvale::server::match
