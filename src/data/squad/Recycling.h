#pragma once

#include "data/Model.h"
#include "data/squad/Outfits.h"

#include <vector>

namespace korvale {

// Recycles players and gear, or resets a player's progress. The returned goods arrive through Gains.
class Recycling : public Model<Recycling> {
public:
    void recycle(const std::vector<PlayerPtr>& players, Done done = {});
    void recycle(const std::vector<GearPiece>& pieces, Done done = {});
    void retrain(const PlayerPtr& player, Done done = {});  // for gear see EquipResultTips::reset()
};

}  // namespace korvale
