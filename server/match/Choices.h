#pragma once

#include "server/match/MatchState.h"

#include <array>

namespace korvale::server::match {

inline constexpr float minCarryTime = 0.2f;  // seconds until the next decision
inline constexpr int maxChoices = 10;

// The options of the player with the ball, sorted by descending score.
struct Choices {
    std::array<Choice, maxChoices> list;
    int count = 0;

    void add(const Choice& choice);
};

// Returns options that serve the task. `firstTime`: the ball has just arrived and still has its speed.
Choices considerAttack(MatchState& world, bool firstTime);

// Returns options that lose the ball: passes that the other side will intercept, and moves that prepare them.
Choices considerTurnover(MatchState& world, bool firstTime);

}  // namespace korvale::server::match
