#pragma once

#include "data/squad/Outfits.h"
#include "ui/cells/ItemCell.h"

namespace korvale {

// A piece of gear in a list, with its values.
class PlayerAttrItem : public BaseView {
public:
    explicit PlayerAttrItem(Skin skin);

    void show(const GearPiece& piece, bool selected);

private:
    ItemCell cell_;
};

// The same, with the name of its wearer.
class PlayerEquipListItem final : public PlayerAttrItem {
public:
    PlayerEquipListItem() : PlayerAttrItem("assets.player.PlayerEquipListItem") {}

    void show(const GearPiece& piece, bool selected, bool isWorn);  // isWorn: by the player on display
};

}  // namespace korvale
