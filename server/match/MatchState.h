#pragma once

#include "server/match/AttackPatterns.h"
#include "server/match/Ball.h"
#include "server/match/Dice.h"
#include "server/match/Men.h"

#include <array>
#include <cstdint>

namespace korvale::server::match {

// A position in a formation.
struct Place {
    enum Line : std::uint8_t { Back, Middle, Front, Keeper } line = Back;
    float across = 0;  // 1 is the left wing, -1 the right one
    float deeper = 0;
};
using Places = std::array<Place, playerSlots>;
Places placesOf(const Teams& teams);

// Converts between the pitch and a side's own view: the away side sees the pitch rotated by 180°.
constexpr Vec own(int side, Vec place) {
    return side == homeSide ? place : -place;
}

inline constexpr float headHeight = 1.25f;  // higher balls can't be played with the foot
inline constexpr float keeperReach = 2.4f;
inline constexpr float firstTouchSpeed = 15;  // a faster ball can't be played on with the first touch

// An option of the player with the ball.
struct Choice {
    enum Kind : std::uint8_t { Pass, Carry, Control, Shot } kind = Carry;
    float score = 0;
    int to = nobody;
    Vec target{};         // the target position of a pass, or the direction of a carry
    float arrival = 0;    // speed at the end of a ground pass
    float time = 0;       // flight time of a lofted pass, else 0
    float height = 0;     // at the end of a lofted pass
    float pace = 0;       // speed of a carry
    bool onward = false;  // to the next waypoint
    bool toFeet = false;
    bool firstTime = false;
    bool astray = false;  // meant to be intercepted
};

// The next goal of the director, and the progress so far. Times are seconds since the segment's start.
struct Task {
    int side = homeSide;  // the side that has the ball or gets it
    bool loses = false, goal = false;
    float from = 0, to = 0;  // the period for the last touch or, if `loses`, for the turnover
    AttackPattern pattern;
    int next = 0;       // index of the next waypoint
    float judged = -1;  // the start of the possession for which `next` was last updated
    std::array<std::int8_t, 4> runners{};

    bool lastWaypointReached() const { return next >= pattern.count; }
    const Waypoint& waypoint() const { return pattern.waypoints[next]; }
    // Whether the ball is carried to the next waypoint.
    bool isCarried() const { return !lastWaypointReached() && waypoint().way == Way::Carry; }
    bool wasCarried() const { return next > 0 && pattern.waypoints[next - 1].way == Way::Carry; }
    // The maximum time that a player may keep the ball. Only carries may take longer, since dribbling for its own sake
    // looks unnatural.
    float patience() const { return wasCarried() || isCarried() ? 2.0f : lastWaypointReached() ? 1.4f : 1.2f; }
    // The ball is lost on its way to the last waypoint.
    const Waypoint& blunder() const { return pattern.waypoints[pattern.count - 1]; }
};

// The changing state of the simulation, and nothing else, because the director copies it for each snapshot.
struct MatchState {
    float time = 0;
    int steps = 0;
    Dice dice{0};
    Men men;

    Vec ball;
    float height = ballRadius;
    bool isHigh() const { return height > headHeight; }
    int side = homeSide;  // the side that had the ball last

    // While a player has the ball:
    int holder = nobody;
    float heldSince = 0, decideAt = 0, pressedFor = 0, arrivalSpeed = 0;
    Vec carry;  // direction
    float pace = 0;
    bool kicks = false;
    float kickAt = 0;
    Choice choice;

    // While the ball is free:
    Flight flight;
    int flightFrame = 0;  // frames since the kick
    int kicker = nobody, receiver = nobody;
    bool shot = false;
    std::uint32_t interceptors = 0;  // players who run to meet the ball, a bit for each slot
    bool missed = false;             // no player of the side that played the ball can reach it
    bool uncontested = false;        // no player of the other side can reach the ball

    // The keeper at a shot: the frames of its flight at which he has it, at which it passes him, and at which he starts
    // to dive, so that he is fully stretched by then.
    int savedAt = Flight::never, passesAt = 0, divesAt = Flight::never;
    int keeper = nobody;
    bool dives() const { return divesAt < Flight::never; }

    std::array<Vec, 2> seen{};  // the ball's position as perceived by each side, with a delay
    std::array<int, 2> chaser{nobody, nobody};
    float lungeUntil = 0;

    Task task;
};

float offsideLine(const MatchState& world, int side);  // in the attackers' view

}  // namespace korvale::server::match
