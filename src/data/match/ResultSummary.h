#pragma once

#include <cstdint>
#include <string>

namespace korvale {

// The result of a match. "Self" is the home side, whichever side the player is on.
struct ResultSummary {
    std::int32_t selfScore = 0, targetScore = 0;
    bool isSuccess = false;      // the player has won
    std::int32_t starCount = 0;  // the goal difference, at most 3
    std::string selfName, selfIcon, targetName, targetIcon;
};

}  // namespace korvale
