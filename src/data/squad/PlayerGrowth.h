#pragma once

#include "data/Model.h"
#include "data/squad/GrowthRules.h"

#include <vector>

namespace korvale {

// Requests player upgrades. The answers change the player and apply the costs.
class PlayerGrowth : public Model<PlayerGrowth> {
public:
    // A star upgrade may fail. It counts as a success, and is paid for, but the player keeps his stars.
    void take(GrowthStep step, const PlayerPtr& player, const std::vector<PlayerPtr>& materials, Done done = {});
};

}  // namespace korvale
