#pragma once

#include "server/match/Vec.h"

#include <array>
#include <cstdint>
#include <vector>

namespace korvale::server::match {

class Dice;

// Ways of the ball to the next station of an attack.
enum class Way : std::uint8_t { Feet, Run, Over, Carry, Cross };

struct Waypoint {
    Way way;
    Vec at;
};

// A sketch of an attack: from station to station, then the shot. Places are those of the side that attacks.
struct AttackPattern {
    std::array<Waypoint, 4> waypoints{};
    std::int8_t count = 0;
    std::int8_t kind = 0;    // its place in the list
    float shotFrom = 0;      // the least opening between the posts; 0: as it comes
    bool firstTime = false;  // the shot, without a touch before it
    bool press = false;      // the others come far forward
    float weight = 1;        // less for those that come off easily, so that none is seen too often
    Vec lostBefore{99, 99};  // where the blunder before this one ended, turned to the left wing

    bool repeats(Vec lost) const { return distance({lost.x, std::abs(lost.z)}, lostBefore) < 10; }
};

// Moments from which attacks begin.
enum class AttackStart { KickOff, Won, Losing };

// The book of all sketches: draws one, seldom of the kinds that the match has seen come off.
class AttackPatterns {
public:
    AttackPattern draw(AttackStart moment, Dice& dice) const;
    void remember(AttackStart moment, const AttackPattern& sketch, Vec end);

private:
    std::vector<int> seen_;
    Vec lost_ = AttackPattern().lostBefore;
};

}  // namespace korvale::server::match
