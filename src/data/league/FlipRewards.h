#pragma once

#include <cstdint>
#include <vector>

namespace korvale {

// A reward that may lie under the cards after talks. The server draws the real one by weight; what the other cards show
// is drawn evenly.
struct FlipReward {
    std::int32_t id, least, most, weight;
};

const std::vector<FlipReward>& flipRewards();

}  // namespace korvale
