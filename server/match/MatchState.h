#pragma once

#include "server/match/AttackPatterns.h"
#include "server/match/Ball.h"
#include "server/match/Dice.h"
#include "server/match/Men.h"

#include <array>
#include <cstdint>

namespace korvale::server::match {

// A place in a formation.
struct Place {
    enum Line : std::uint8_t { Back, Middle, Front, Keeper } line = Back;
    float across = 0;  // 1 is the left wing, -1 the right one
    float deeper = 0;
};
using Places = std::array<Place, playerSlots>;
Places placesOf(const Teams& teams);

// The away side sees the pitch turned by half a turn.
constexpr Vec own(int side, Vec place) {
    return side == homeSide ? place : -place;
}

inline constexpr float headHeight = 1.25f;  // of balls that no foot gets at
inline constexpr float keeperReach = 2.4f;
inline constexpr float firstTouchSpeed = 15;  // faster ones aren't played on at once

// Something that the man with the ball can do.
struct Choice {
    enum Kind : std::uint8_t { Pass, Carry, Control, Shot } kind = Carry;
    float score = 0;
    int to = nobody;
    Vec target{};         // of a pass on the pitch, of a carry as a direction
    float arrival = 0;    // speed of a ball along the ground
    float time = 0;       // of one through the air, else 0
    float height = 0;     // at its end
    float pace = 0;       // of a carry
    bool onward = false;  // to the next station
    bool toFeet = false;
    bool firstTime = false;
    bool astray = false;  // meant for the other side
};

// A task of the director's: what has to happen next, and how far it has come. Times are those of the segment.
struct Task {
    int side = homeSide;  // that has or gets the ball
    bool loses = false, goal = false;
    float from = 0, to = 0;  // for the last touch; when it loses the ball, the times from which and until it may
    AttackPattern sketch;
    int next = 0;       // station
    float judged = -1;  // the beginning of the possession by which that was last decided
    std::array<std::int8_t, 4> runners{};

    bool lastWaypointReached() const { return next >= sketch.count; }
    const Waypoint& waypoint() const { return sketch.waypoints[next]; }
    // Whether the next station is where the ball is carried to.
    bool isCarried() const { return !lastWaypointReached() && waypoint().way == Way::Carry; }
    bool wasCarried() const { return next > 0 && sketch.waypoints[next - 1].way == Way::Carry; }
    // How long a man may have the ball: nobody believes in one who keeps it to himself, unless he is to carry it.
    float patience() const { return wasCarried() || isCarried() ? 2.0f : lastWaypointReached() ? 1.4f : 1.2f; }
    // How the ball gets lost: on its way to the last station.
    const Waypoint& blunder() const { return sketch.waypoints[sketch.count - 1]; }
};

// The world while the ball rolls: all that changes, and nothing else, since the director copies it to come back to a
// moment.
struct MatchState {
    float time = 0;
    int steps = 0;
    Dice dice{0};
    Men men;

    Vec ball;
    float height = ballRadius;
    bool isHigh() const { return height > headHeight; }
    int side = homeSide;  // that had it last

    // Somebody has it ...
    int holder = nobody;
    float heldSince = 0, decideAt = 0, pressedFor = 0, arrivalSpeed = 0;
    Vec carry;  // direction
    float pace = 0;
    bool kicks = false;
    float kickAt = 0;
    Choice choice;

    // ... or it is on its way.
    Flight flight;
    int flightFrame = 0;  // frames
    int kicker = nobody, receiver = nobody;
    bool shot = false;
    std::uint32_t interceptors = 0;  // who goes to meet it, a bit for each slot
    bool missed = false;             // nobody of the side that played it gets there
    bool uncontested = false;        // nobody of the other side does

    // The keeper at a shot: the frames of its flight at which he gets to it, at which it passes him, and at which he
    // dives, so that he is stretched out by then.
    int savedAt = Flight::never, passesAt = 0, divesAt = Flight::never;
    int keeper = nobody;
    bool dives() const { return divesAt < Flight::never; }

    std::array<Vec, 2> seen{};  // the ball, as each side sees it
    std::array<int, 2> chaser{nobody, nobody};
    float lungeUntil = 0;

    Task task;
};

float offsideLine(const MatchState& world, int side);  // in the attackers' own view

}  // namespace korvale::server::match
