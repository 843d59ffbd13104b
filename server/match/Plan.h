#pragma once

#include "server/match/MatchSetup.h"

#include <vector>

namespace korvale::server::match {

// A stretch of play from one kick-off to the next, as it has to end.
struct SegmentPlan {
    int half = 0;            // 0 or 1
    int kickOff = homeSide;  // the side
    int attack = homeSide;   // whose attack is the last one
    bool goal = false;       // else a chance is missed and the half is over
};

double homeShare(const Teams& teams);  // of both strengths
double expectedGoals(const Teams& teams, int side);

// The score, goal by goal: a stretch for each and one for the end of each half.
std::vector<SegmentPlan> plan(const MatchSetup& terms);

}  // namespace korvale::server::match
