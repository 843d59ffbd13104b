#pragma once

#include "data/squad/Outfits.h"
#include "ui/cells/ItemCell.h"

namespace korvale {

// A piece in a list, and who wears it.
class PlayerEquipListItem final : public BaseView {
public:
    PlayerEquipListItem();
    void show(const GearPiece& piece, bool selected);

private:
    ItemCell cell_;
};

}  // namespace korvale
