/*
 * Fills in the counts of a segment for both sides: the events in its frames plus random draws for
 * the play they don't show. The possession comes first, as the passes depend on it; the `won`
 * counts depend on the other side's passes, so they need a second loop. The draws share one
 * `Dice`, so changing their order changes the results.
 */
#include "server/match/Statistics.h"

#include "server/match/Dice.h"

#include <algorithm>
#include <cmath>

namespace korvale::server::match {
namespace {

Counts countShown(const Segment& segment, int side) {
    Counts counts;
    for (const Event& event : segment.events) {
        if (sideOf(event.slot) != side) continue;
        counts.goals += event.is(Event::Goal);
        counts.shots += event.is(Event::Shot);
        counts.onTarget += event.is(Event::OnTarget);
        counts.crossbar += event.is(Event::Crossbar);
        counts.post += event.is(Event::Post);
        counts.assists += event.is(Event::Assist);
        counts.won += event.is(Event::Won);
        counts.passes += event.is(Event::Pass);
    }
    return counts;
}

}  // namespace

void countSegment(Segment& segment, const Teams& teams, double shown, double luck, Dice& dice) {
    const double share = homeShare(teams);
    const double unseen = 0.5 + 0.9 * (share - 0.5) + luck + dice.about(0.03f);
    // If the teams are equal and neither luck nor the dice add anything, `unseen` is 0.5. With 0.7
    // shown, that makes 0.425 + 0.105 = 0.53, so 53 percent.
    const double home = std::clamp(0.85 * unseen + 0.15 * shown, 0.05, 0.95);
    segment.possession = int(std::lround(100 * home));

    std::array<int, 2> passes{};
    for (const int side : {homeSide, awaySide}) {
        const double ball = side == homeSide ? home : 1 - home, power = side == homeSide ? share : 1 - share;
        Counts& counts = segment.counts[side] = countShown(segment, side);
        passes[side] = dice.poisson(float(2.6 * segment.minutes * ball));
        const int shots = dice.poisson(float(0.105 * segment.minutes * std::pow(2 * power, 1.5)));
        for (int i = 0; i < shots; ++i) counts.onTarget += dice.chance(0.36f);
        counts.shots += shots;
        counts.passes += passes[side];
    }
    for (const int side : {homeSide, awaySide})
        segment.counts[side].won += dice.poisson(0.17f * float(passes[otherSide(side)]));
    for (Counts& counts : segment.counts) {  // the largest values that the bit stream can hold
        counts.shots = std::min(counts.shots, 31);
        // Has to follow the cap on the shots: 35 shots with 33 on target become 31 and 31.
        counts.onTarget = std::min(counts.onTarget, counts.shots);
        counts.won = std::min(counts.won, 63);
        counts.passes = std::min(counts.passes, 127);
    }
}

}  // namespace korvale::server::match
