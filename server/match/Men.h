#pragma once

#include "server/match/MatchSetup.h"
#include "server/match/Time.h"
#include "server/match/Vec.h"

#include <array>
#include <cstdint>
#include <span>

namespace korvale::server::match {

// A player on the pitch: position, movement and habits.
struct Man {
    Vec at, speed, look{1, 0};  // `look` is a unit vector
    float top = 8;              // maximum speed

    // The target and the speed, updated by updateMoveTargets().
    Vec aim;
    float pace = 0;

    // Habits, drawn for each segment: the offset from his position, how closely he follows the play, and the extra cost
    // of choosing him as a runner.
    Vec habit;
    float attention = 0.5f, reluctance = 0;

    float blindUntil = 0;   // reacts to changes only from then on
    float standsUntil = 0;  // can't act before, because he was beaten or lies on the ground
};
using Men = std::array<Man, playerSlots>;

// Returns the seconds until a player can play the ball at a position.
float timeTo(const Man& man, Vec place, float lag);

Vec stopsAt(const Man& man);  // if he brakes now

// Returns the two opponents nearest to a player. At a decisive pass they react late, by `firstBlind` and `secondBlind`
// seconds.
std::array<int, 2> nearestOpponents(const Men& men, int slot);
inline constexpr float firstBlind = 0.7f, secondBlind = 0.4f;

// Moves all players by one step: accelerating, braking, avoiding each other, turning. The caller may control the speed
// of one slot.
void moveMen(Men& men, float time, Vec ball, int ledByHand);

}  // namespace korvale::server::match
