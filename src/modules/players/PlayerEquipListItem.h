#pragma once

#include "data/squad/Outfits.h"
#include "ui/cells/ItemCell.h"

namespace korvale {

// A piece on the shelf, what it does, and who wears it.
class PlayerEquipListItem final : public BaseView {
public:
    PlayerEquipListItem();

    void show(const GearPiece& piece, bool selected, bool isWorn);  // here

private:
    ItemCell cell_;
};

}  // namespace korvale
