#pragma once

#include "data/squad/Outfits.h"
#include "ui/cells/ItemCell.h"

namespace korvale {

// A piece on the shelf, and what it does.
class PlayerAttrItem : public BaseView {
public:
    explicit PlayerAttrItem(Skin skin);

    void show(const GearPiece& piece, bool selected);

private:
    ItemCell cell_;
};

// The same, with who wears it.
class PlayerEquipListItem final : public PlayerAttrItem {
public:
    PlayerEquipListItem() : PlayerAttrItem("assets.player.PlayerEquipListItem") {}

    void show(const GearPiece& piece, bool selected, bool isWorn);  // here
};

}  // namespace korvale
