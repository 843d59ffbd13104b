#pragma once

#include <algorithm>

namespace korvale {

// What moves the people of a stadium.
struct Mood {
    float clock = 0;         // seconds; stands while the match does
    float sinceGoal = -1;    // seconds; below 0 when there is none to cheer
    bool forGuests = false;  // the goal

    bool cheers() const { return sinceGoal >= 0; }
    float joy() const { return cheers() ? std::clamp(std::min(3 * sinceGoal, (7 - sinceGoal) / 2), 0.f, 1.f) : 0; }
};

}  // namespace korvale
