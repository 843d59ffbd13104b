#include "modules/players/PlayerEquipListItem.h"

#include "ui/cells/CellLook.h"

namespace korvale {

void PlayerEquipListItem::show(const GearPiece& piece, bool selected) {
    piece.equip() ? PlayerAttrItem::show(*piece.equip()) : PlayerAttrItem::show(*piece.card());
    setHighlighted(selected);
    const PlayerPtr holder = piece.holder();
    text("useStateTxt").setText(holder ? cutName(holder->config.name, 3) + "使用中" : "未使用");
}

}  // namespace korvale
