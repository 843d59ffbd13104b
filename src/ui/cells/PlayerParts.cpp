/*
 * Fills a place for gear with a piece or its sign, and a tip with a player's attributes. Both
 * show() overloads turn their pointer into a look and leave the switch between sign and piece to
 * showPiece(). The tip gets its numbers from attributesIn().
 */
#include "ui/cells/PlayerParts.h"

#include "data/squad/LineupInfo.h"
#include "runtime/text/TextField.h"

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
    posMark_.setVisible(!look);
    piece_.setVisible(look);
    if (look) piece_.show(*look);
}

void PlayerInfoButtonTip::show(const PlayerInfo& player, const LineupInfo& lineup) {
    const PlayerProperty values = attributesIn(lineup, player);
    for (const Attr attribute : allAttributes)
        text(fmt::format("{}Txt", attributeKey(attribute))).setText(fmt::format("{:.0f}", values[attribute]));
}

PlayerProperty PlayerInfoButtonTip::attributesIn(const LineupInfo& lineup, const PlayerInfo& player) {
    // Whether he is on the field decides which base values count. The line-up's bonus then raises
    // them, and whole() comes last: a bonus of 0.1 turns 200 into 220.
    const PlayerProperty own = lineup.isFieldSrcID(player.srcID) ? player.totalProp() : player.noMedalBaseProp();
    return whole(own * (lineup.bonusProp(player) + 1));
}

}  // namespace korvale
