/*
 * Adds up the segments of a record on request. No sums are stored, so the results follow changes
 * to the segments.
 */
#include "server/match/Record.h"

#include <cmath>

namespace korvale::server::match {

// A new counter must be added here too, or total() loses it.
Counts& Counts::operator+=(const Counts& other) {
    goals += other.goals;
    shots += other.shots;
    onTarget += other.onTarget;
    crossbar += other.crossbar;
    post += other.post;
    assists += other.assists;
    won += other.won;
    passes += other.passes;
    return *this;
}

Counts Record::total(int side) const {
    Counts sum;
    for (const Segment& segment : segments) sum += segment.counts[side];
    return sum;
}

int Record::goals(int side, int half) const {
    int sum = 0;
    for (const Segment& segment : segments)
        if (segment.stretch.half == half) sum += segment.counts[side].goals;
    return sum;
}

int Record::possession(int side) const {
    double sum = 0;
    for (const Segment& segment : segments) sum += side == homeSide ? segment.possession : 100 - segment.possession;
    // Segments count equally, however long they are, and there must be at least one, which plan()
    // ensures. Halves are rounded up for both sides: 50.5 and 49.5 become 51 and 50.
    return int(std::floor(sum / double(segments.size()) + 0.5));
}

int Record::firstScorer() const {
    // Relies on segments and events being stored in playing order.
    for (const Segment& segment : segments)
        for (const Event& event : segment.events)
            if (event.is(Event::Goal)) return event.slot;
    return nobody;
}

int Record::frameCount(int half) const {
    int sum = 0;
    for (const Segment& segment : segments)
        if (segment.stretch.half == half) sum += segment.frameCount;
    return sum;
}

}  // namespace korvale::server::match
