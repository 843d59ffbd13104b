/*
 * Runs a whole match: plan() fixes the segments, the director plays them in order, and the
 * statistics are then counted from the result.
 */
#include "server/match/Dice.h"
#include "server/match/Director.h"
#include "server/match/Record.h"
#include "server/match/Statistics.h"

namespace korvale::server::match {
namespace {

// The home side's fraction of the frames.
double shownPossession(const Segment& segment) {
    int home = 0, from = 0, side = segment.stretch.kickOff;
    // A side has the ball from its touch until the next one. If home kicks off, away touches at
    // frame 30 and home at 50 of 100, home gets 30 + 50 frames, so 0.8.
    for (const Event& event : segment.events) {
        if (side == homeSide) home += event.frame - from;
        from = event.frame;
        side = sideOf(event.slot);
    }
    if (side == homeSide) home += segment.frameCount - from;
    return double(home) / segment.frameCount;
}

}  // namespace

Record play(const MatchSetup& terms) {
    Record record{terms, {}};
    const std::vector<SegmentPlan> stretches = plan(terms);
    Dice dice(terms.seed);
    const double luck = dice.about(0.07f);
    Director director(int(stretches.size()), terms.seed + 77ull);
    for (const SegmentPlan& stretch : stretches) record.segments.push_back(director.play(stretch, terms.teams));
    // Needs a second loop, since the minutes depend on the frames of all segments of the half.
    for (Segment& segment : record.segments) {
        segment.minutes = double(halfMinutes) * segment.frameCount / record.frameCount(segment.stretch.half);
        countSegment(segment, terms.teams, shownPossession(segment), luck, dice);
    }
    return record;
}

}  // namespace korvale::server::match
