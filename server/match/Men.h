#pragma once

#include "server/match/MatchSetup.h"
#include "server/match/Time.h"
#include "server/match/Vec.h"

#include <array>
#include <cstdint>
#include <span>

namespace korvale::server::match {

// A man on the pitch: where he is, and what he is about to do.
struct Man {
    Vec at, speed, look{1, 0};  // where he looks is one metre long
    float top = 8;              // speed

    // What he wants, renewed every 0.2 s.
    Vec aim;
    float pace = 0;

    // His habits in this segment: how far off his place he stands, how closely he follows the play, how readily he
    // joins an attack.
    Vec habit;
    float attention = 0.5f, keenness = 0;

    float blindUntil = 0;   // has not noticed yet what has changed
    float standsUntil = 0;  // has been beaten, or lies on the ground
};
using Men = std::array<Man, playerSlots>;

// Seconds until a man can play the ball at a place.
float timeTo(const Man& man, Vec place, float lag);

Vec stopsAt(const Man& man);  // when he brakes

// The two who stand nearest to a man of the other side. At a decisive pass they see him late, by so many seconds.
std::array<int, 2> nearestOpponents(const Men& men, int slot);
inline constexpr float firstBlind = 0.7f, secondBlind = 0.4f;

// A step of all men: speeding up, braking, making way, turning. One slot may be led by hand.
void moveMen(Men& men, float time, Vec ball, int ledByHand);

}  // namespace korvale::server::match
