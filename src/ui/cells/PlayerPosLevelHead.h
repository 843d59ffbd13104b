#pragma once

#include "ui/cells/ItemCell.h"

namespace korvale {

// A slot for a player's equipment or cards: shows the piece in it, or a symbol of the kind that fits.
class PlayerPosLevelHead : public BaseView {
public:
    explicit PlayerPosLevelHead(Skin place);

    void show(const PlayerEquipInfo* equip);  // null: the slot is empty
    void show(const AdCardItemInfo* card);

private:
    void showPiece(const CellLook* look);

    rt::DisplayObject& posMark_ = part("posMark");
    ItemCell piece_;
};

}  // namespace korvale
