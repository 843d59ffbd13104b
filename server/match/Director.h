#pragma once

#include "server/match/Dice.h"
#include "server/match/MatchState.h"
#include "server/match/Record.h"

namespace korvale::server::match {

class Simulation;

// Finds a course of play with the planned outcome by backtracking: when an attack fails, it restores an earlier
// snapshot and tries that player's next choice.
class Director {
public:
    Director(int segments, std::uint64_t seed) : segmentCount_(segments), dice_(seed) {}

    Segment play(const SegmentPlan& stretch, const Teams& teams);

private:
    Task draw(const SegmentPlan& stretch, int side, bool loses, AttackStart moment, float now);
    bool lead(Simulation& course, const SegmentPlan& stretch, bool contested, float patience);
    bool backtrack(Simulation& course, float budget);

    const int segmentCount_;
    Dice dice_;
    AttackPatterns patterns_;
};

}  // namespace korvale::server::match
