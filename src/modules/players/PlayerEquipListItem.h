#pragma once

#include "data/squad/Outfits.h"
#include "ui/cells/PlayerAttrItem.h"

namespace korvale {

// A row with a piece, and who wears it.
class PlayerEquipListItem final : public PlayerAttrItem {
public:
    PlayerEquipListItem() : PlayerAttrItem("assets.player.PlayerEquipListItem") {}

    void show(const GearPiece& piece, bool selected);
};

}  // namespace korvale
