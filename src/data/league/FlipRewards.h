#pragma once

#include <cstdint>
#include <vector>

namespace korvale {

// A reward that may be under the cards after talks. The server draws the real one by weight; the other cards show
// evenly drawn ones.
struct FlipReward {
    std::int32_t id, least, most, weight;
};

const std::vector<FlipReward>& flipRewards();

}  // namespace korvale
