/*
 * Switches a place between its sign and a piece. Both show() overloads and the constructor end in
 * showPiece(), so a new place starts empty.
 */
#include "ui/cells/PlayerPosLevelHead.h"

namespace korvale {

PlayerPosLevelHead::PlayerPosLevelHead(Skin place) : BaseView(std::move(place)) {
    addChild(piece_);
    showPiece(nullptr);
}

void PlayerPosLevelHead::show(const PlayerEquipInfo* equip) {
    const CellLook look = equip ? gearLook(*equip) : CellLook();
    showPiece(equip ? &look : nullptr);
}

void PlayerPosLevelHead::show(const AdCardItemInfo* card) {
    const CellLook look = card ? gearLook(*card) : CellLook();
    showPiece(card ? &look : nullptr);
}

void PlayerPosLevelHead::showPiece(const CellLook* look) {
    // Exactly one of the two is visible: the sign for null, otherwise the piece.
    posMark_.setVisible(!look);
    piece_.setVisible(look);
    if (look) piece_.show(*look);
}

}  // namespace korvale
