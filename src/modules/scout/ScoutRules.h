#pragma once

#include <cstdint>
#include <string>

namespace korvale {

// What the screen says of a scout.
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

// How far the points reach along their bar, on which the chests stand evenly.
float scoreBarWidth(std::int32_t points);
inline constexpr float wholeScoreBar = 870;

}  // namespace korvale
