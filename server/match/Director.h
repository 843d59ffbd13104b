#pragma once

#include "server/match/Dice.h"
#include "server/match/MatchState.h"
#include "server/match/Record.h"

namespace korvale::server::match {

class Simulation;

// The director leads play to what the plan wants, without bending it: he lets an attack run, and when it goes wrong he
// takes the world back to an earlier touch and lets the man choose differently.
class Director {
public:
    Director(int stretches, std::uint64_t seed) : stretches_(stretches), dice_(seed) {}

    Segment play(const SegmentPlan& stretch, const Teams& teams);

private:
    Task draw(const SegmentPlan& stretch, int side, bool loses, AttackStart moment, float now);
    bool lead(Simulation& course, const SegmentPlan& stretch, bool contested, float patience);
    bool backtrack(Simulation& course, float budget);

    const int stretches_;
    Dice dice_;
    AttackPatterns book_;
};

}  // namespace korvale::server::match
