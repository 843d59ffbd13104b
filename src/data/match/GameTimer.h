#pragma once

#include "data/match/MatchSegment.h"

#include <memory>
#include <span>

namespace korvale {

// The clock of a match: each segment's minutes are spread over its frames.
class GameTimer {
public:
    using Segments = std::span<const std::unique_ptr<MatchSegment>>;

    void takeSegment(const MatchSegment& segment);
    void syncToBase() { gameSeconds_ = baseMinutes_ * 60; }
    void setSecondHalfBase() { baseMinutes_ = halfMinutes; }
    // One frame; true when a minute has begun.
    bool tick();

    int minutes() const { return int(gameSeconds_ / 60); }
    int seconds() const { return int(gameSeconds_); }
    int baseMinutes() const { return baseMinutes_; }  // where the segments taken so far end

    // Minutes beyond 45 in a half; what its unread segments last is taken from the frames that are left.
    static int stoppageTime(Segments segments, int half);

private:
    double gameSeconds_ = 0, secondsPerFrame_ = 0;
    int baseMinutes_ = 0, lastMinute_ = 0;
};

}  // namespace korvale
