#include "modules/players/PlayerEquipListItem.h"

namespace korvale {

PlayerEquipListItem::PlayerEquipListItem() : BaseView("assets.player.PlayerEquipListItem") {
    cell_.placeIn(clip("icon"));
}

void PlayerEquipListItem::show(const GearPiece& piece, bool selected) {
    cell_.show(gearLook(piece));
    cell_.setSelected(selected);
    const PlayerPtr holder = piece.holder();
    text("useStateTxt").setText(holder ? cutName(holder->config.name, 3) + "使用中" : "未使用");
}

}  // namespace korvale
