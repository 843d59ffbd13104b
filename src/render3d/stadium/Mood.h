#pragma once

#include <algorithm>

namespace korvale {

// The state that animates the spectators.
struct Mood {
    float clock = 0;         // seconds; stops while the match is paused
    float sinceGoal = -1;    // seconds; negative: no goal to celebrate
    bool forGuests = false;  // the guests have scored

    bool cheers() const { return sinceGoal >= 0; }
    float joy() const { return cheers() ? std::clamp(std::min(3 * sinceGoal, (7 - sinceGoal) / 2), 0.f, 1.f) : 0; }
};

}  // namespace korvale
