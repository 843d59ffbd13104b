#pragma once

#include "ui/cells/ItemCell.h"

namespace korvale {

// A place of a player's equipment or cards: the piece that he wears there, or a sign of what belongs there.
class PlayerPosLevelHead : public BaseView {
public:
    explicit PlayerPosLevelHead(Skin place);

    void show(const PlayerEquipInfo* equip);  // null: nothing
    void show(const AdCardItemInfo* card);

private:
    void showPiece(const CellLook* look);

    rt::DisplayObject& posMark_ = part("posMark");
    ItemCell piece_;
};

}  // namespace korvale
