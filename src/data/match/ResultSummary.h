#pragma once

#include <cstdint>
#include <string>

namespace korvale {

// The result of a match. "Self" is the home side, whichever side the player is on.
struct ResultSummary {
    std::int32_t selfScore = 0, targetScore = 0;
    bool isSuccess = false;      // the player has won
    std::int32_t starCount = 0;  // by the goals he is ahead, at most 3
    std::string selfName, selfIcon, targetName, targetIcon;
};

struct Rival {
    std::string name, icon;
};
// Of a match of the player's whose answer has come too late to be played before him.
void notifyLateResult(const Rival& rival, std::int32_t selfScore, std::int32_t targetScore, std::int32_t stars);

}  // namespace korvale
