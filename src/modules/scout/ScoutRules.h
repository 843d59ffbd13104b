#pragma once

#include <cstdint>
#include <string>

namespace korvale {

// The lines that the screen has for a scout.
struct ScoutLines {
    std::string countdown, status;
    bool forDiamonds = false;
};
struct ScoutState {
    std::int32_t freeUsed = 0;  // today, of the first one
    int secondsToFree = 0;      // rounded up; 0: he comes for nothing now
    std::int32_t tickets = 0;
};
ScoutLines firstScoutLines(const ScoutState& state);
ScoutLines secondScoutLines(const ScoutState& state);
ScoutLines tenScoutsLines(const ScoutState& state);

// The width of the bar for that many points; the chests stand evenly on it.
float scoreBarWidth(std::int32_t points);
inline constexpr float wholeScoreBar = 870;

}  // namespace korvale
