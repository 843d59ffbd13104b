#pragma once

#include "data/match/MatchSegment.h"

#include <memory>
#include <span>

namespace korvale {

// The match clock. The minutes of a segment are distributed evenly over its frames.
class GameTimer {
public:
    using Segments = std::span<const std::unique_ptr<MatchSegment>>;

    void takeSegment(const MatchSegment& segment);
    void syncToBase() { gameSeconds_ = baseMinutes_ * 60; }
    void setSecondHalfBase() { baseMinutes_ = halfMinutes; }
    // Advances by one frame; returns whether a new minute has begun.
    bool tick();

    int minutes() const { return int(gameSeconds_ / 60); }
    int seconds() const { return int(gameSeconds_); }
    int baseMinutes() const { return baseMinutes_; }  // end of the segments so far

    // The minutes beyond 45 in a half. The duration of segments that aren't loaded is estimated from the remaining
    // frames.
    static int stoppageTime(Segments segments, int half);

private:
    double gameSeconds_ = 0, secondsPerFrame_ = 0;
    int baseMinutes_ = 0, lastMinute_ = 0;
};

}  // namespace korvale
