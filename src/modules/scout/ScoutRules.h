#pragma once

#include <cstdint>
#include <string>

namespace korvale {

// The texts for a scout.
struct ScoutLines {
    std::string countdown, status;
    bool forDiamonds = false;
};
struct ScoutState {
    std::int32_t freeUsed = 0;  // free draws of the first scout today
    int secondsToFree = 0;      // rounded up; 0: a draw is free
    std::int32_t tickets = 0;
};
ScoutLines firstScoutLines(const ScoutState& state);
ScoutLines secondScoutLines(const ScoutState& state);
ScoutLines tenScoutsLines(const ScoutState& state);

// Returns the width of the progress bar; the chests are evenly spaced.
float scoreBarWidth(std::int32_t points);
inline constexpr float wholeScoreBar = 870;

}  // namespace korvale
