#pragma once

#include "server/match/Vec.h"

#include <array>
#include <cstdint>
#include <vector>

namespace korvale::server::match {

class Dice;

// The kind of play that moves the ball to the next waypoint of an attack: a pass to feet, a pass into the run, a lofted
// pass, a dribble, a cross.
enum class Way : std::uint8_t { Feet, Run, Over, Carry, Cross };

struct Waypoint {
    Way way;
    Vec at;
};

// The pattern of an attack: waypoints, then the shot. Coordinates are as the attacking side sees the pitch.
struct AttackPattern {
    std::array<Waypoint, 4> waypoints{};
    std::int8_t count = 0;
    std::int8_t kind = 0;    // index in the list
    float shotFrom = 0;      // the smallest opening between the posts for a shot, see opening(); 0: drawn at random
    bool firstTime = false;  // shoots without controlling the ball first
    bool press = false;      // the opponents press high
    float weight = 1;  // relative probability; lower for patterns that succeed easily, so that none is seen too often
    Vec lostBefore{99, 99};  // where the previous turnover ended, mirrored to the left wing

    bool repeats(Vec lost) const { return distance({lost.x, std::abs(lost.z)}, lostBefore) < 10; }
};

// The situations in which an attack starts.
enum class AttackStart { KickOff, Won, Losing };

// Draws attack patterns at random. Kinds that the match has already shown are less likely.
class AttackPatterns {
public:
    AttackPattern draw(AttackStart moment, Dice& dice) const;
    void remember(AttackStart moment, const AttackPattern& pattern, Vec end);

private:
    std::vector<int> seen_;
    Vec lost_ = AttackPattern().lostBefore;
};

}  // namespace korvale::server::match
