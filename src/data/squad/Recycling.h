#pragma once

#include "data/Model.h"
#include "data/squad/Outfits.h"

#include <vector>

namespace korvale {

// Gives players and pieces away, or lets a player begin anew. What comes back for them comes as a gain.
class Recycling : public Model<Recycling> {
public:
    void recycle(const std::vector<PlayerPtr>& players, Done done = {});
    void recycle(const std::vector<GearPiece>& pieces, Done done = {});
    void retrain(const PlayerPtr& player, Done done = {});  // a piece: EquipResultTips::reset
};

}  // namespace korvale
