#pragma once

#include "data/Model.h"
#include "data/squad/GrowthRules.h"

#include <vector>

namespace korvale {

// Takes the steps by which players grow. Their answers change the player and take away what he was given.
class PlayerGrowth : public Model<PlayerGrowth> {
public:
    // An attempt at a star may fail: it has cost the same, and he has no more of them than before.
    void take(GrowthStep step, const PlayerPtr& player, const std::vector<PlayerPtr>& materials, Done done = {});
};

}  // namespace korvale
