#pragma once

#include "server/match/MatchSetup.h"

#include <vector>

namespace korvale::server::match {

// The plan of a segment: the play from one kick-off to the next, and how it has to end.
struct SegmentPlan {
    int half = 0;            // 0 or 1
    int kickOff = homeSide;  // the side that kicks off
    int attack = homeSide;   // the side with the last attack
    bool goal = false;       // otherwise a chance is missed and the half ends
};

double homeShare(const Teams& teams);  // the home side's fraction of the total strength
double expectedGoals(const Teams& teams, int side);

// Draws the score goal by goal: a segment for each goal, and one for the end of each half.
std::vector<SegmentPlan> plan(const MatchSetup& terms);

}  // namespace korvale::server::match
