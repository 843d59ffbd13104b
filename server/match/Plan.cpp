/*
 * Fixes the score before any play is simulated. For each half, goals are drawn from the strengths
 * and attitudes of the teams, put in random order and turned into a chain of segments, which ends
 * with one without a goal. Adding or reordering draws changes the match that a seed yields.
 */
#include "server/match/Plan.h"

#include "server/match/Dice.h"

#include <algorithm>
#include <cmath>

namespace korvale::server::match {
namespace {

constexpr double firstHalf = 0.46;  // fraction of the goals
constexpr int maxGoals = 9;

struct Weights {
    double own, other;  // factors of an attitude for the goals of both sides
};
constexpr Weights weightsOf(Attitude attitude) {
    switch (attitude) {
        case Attitude::Attacking:
            return {1.12, 1.08};
        case Attitude::Defending:
            return {0.88, 0.85};
        default:
            return {1, 1};
    }
}

}  // namespace

double homeShare(const Teams& teams) {
    const double home = std::max(teams[homeSide].strength, 1.0), away = std::max(teams[awaySide].strength, 1.0);
    return home / (home + away);
}

// Equal, balanced teams get 1.4 goals, scaled by the ratio of strengths to the power of 2.3. Above
// 3 the curve flattens and stays below 5: twice the strength gives 6.89, which is reduced to 4.32.
double expectedGoals(const Teams& teams, int side) {
    const Team& own = teams[side];
    const Team& other = teams[otherSide(side)];
    const double edge = 2.3 * std::log(std::max(own.strength, 1.0) / std::max(other.strength, 1.0));
    const double goals =
        1.4 * std::exp(std::clamp(edge, -20.0, 20.0)) * weightsOf(own.attitude).own * weightsOf(other.attitude).other;
    if (goals <= 3) return goals;
    const double rest = goals - 3;
    return 3 + rest / (1 + rest / 2);
}

std::vector<SegmentPlan> plan(const MatchSetup& terms) {
    std::vector<SegmentPlan> stretches;
    // The goals that each side may still score, over both halves together.
    std::array<int, 2> most{maxGoals, maxGoals};
    const Teams& teams = terms.teams;
    for (const int half : {0, 1}) {
        // Seed 5 gives 10 and 11: the halves have separate dice, and no two seeds share a number.
        Dice dice(terms.seed * 2ull + std::uint64_t(half));
        std::vector<int> scorers;
        for (const int side : {homeSide, awaySide}) {
            const double part = half == 0 ? firstHalf : 1 - firstHalf;
            const int goals = std::min(dice.poisson(float(part * expectedGoals(teams, side))), most[side]);
            most[side] -= goals;
            scorers.insert(scorers.end(), std::size_t(goals), side);
        }
        dice.shuffle(scorers);

        int kickOff = half == 0 ? homeSide : awaySide;
        for (const int scorer : scorers) {
            stretches.push_back({half, kickOff, scorer, true});
            kickOff = otherSide(scorer);  // the side that conceded
        }
        // A home share of 0.75 gives the home side a chance of 0.8.
        int last = dice.chance(float(0.5 + 1.2 * (homeShare(teams) - 0.5))) ? homeSide : awaySide;
        if (last != kickOff && dice.chance(0.3f)) last = kickOff;
        stretches.push_back({half, kickOff, last, false});
    }
    return stretches;
}

}  // namespace korvale::server::match
