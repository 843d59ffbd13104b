#pragma once

#include "data/Attributes.h"
#include "ui/cells/ItemCell.h"

namespace korvale {

class LineupInfo;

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

// A player's nine attributes, each in a text named after its key: "shootingTxt".
class PlayerInfoButtonTip : public BaseView {
public:
    using BaseView::BaseView;

    void show(const PlayerInfo& player, const LineupInfo& lineup);

    // As they count in a line-up. The club's medals raise those who play in it.
    static PlayerProperty attributesIn(const LineupInfo& lineup, const PlayerInfo& player);
};

}  // namespace korvale
