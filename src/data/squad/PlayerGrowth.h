#pragma once

#include "data/Model.h"
#include "data/squad/GrowthRules.h"

#include <map>
#include <string>
#include <vector>

namespace korvale {

// Takes the steps by which players grow. Their answers change the player and take away what he was given.
class PlayerGrowth : public Model<PlayerGrowth> {
public:
    PlayerGrowth();

    // An attempt at a star may fail, with errors::StarFailed. It costs the same and changes nothing.
    void take(GrowthStep step, const PlayerPtr& player, const std::vector<PlayerPtr>& materials, Done done = {});

private:
    using Materials = std::vector<PlayerPtr>;

    std::map<std::string, Materials, std::less<>> starAttempts_;  // by the player's id
};

}  // namespace korvale
