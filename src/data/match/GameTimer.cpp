/*
 * Turns segments and frames into match minutes: takeSegment() sets the pace at which tick() then
 * moves the clock, while stoppageTime() works on the segments alone.
 */
#include "data/match/GameTimer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {

void GameTimer::takeSegment(const MatchSegment& segment) {
    baseMinutes_ += segment.duration;
    secondsPerFrame_ = segment.duration * 60.0 / std::max(segment.frameCount, 1);
}

bool GameTimer::tick() {
    gameSeconds_ += secondsPerFrame_;
    return minutes() > std::exchange(lastMinute_, minutes());
}

int GameTimer::stoppageTime(Segments segments, int half) {
    int read = 0, readFrames = 0, halfFrames = 0;
    bool unread = false;
    for (const auto& segment : segments) {
        if (segment->half != half) continue;
        halfFrames = segment->halfFrames;
        unread |= segment->duration == 0;
        if (segment->duration == 0) continue;
        read += segment->duration;
        readFrames += segment->frameCount;
    }
    // Frames that aren't read yet count at the even pace of 45 minutes per half: with 600 of 900
    // frames read, 300 remain and add 15 minutes, so 33 minutes read give 48 and 3 of stoppage.
    if (unread && halfFrames > 0)
        read += int(std::ceil(double(halfMinutes) * std::max(halfFrames - readFrames, 0) / halfFrames));
    return std::max(read - halfMinutes, 0);
}

}  // namespace korvale
