/*
 * Looks up the equipment at the given place and fills the icon and the attribute text before the
 * panel opens.
 */
#include "modules/user/EquipReplacePanel.h"

#include "data/squad/PlayerInfo.h"

namespace korvale {

void EquipReplacePanel::show(const PlayerInfo& player, std::int32_t place) {
    const auto equip = player.getEquipAt(place);
    piece_.show(equip ? gearLook(*equip) : CellLook());
    text("descTxt").setText(equip ? equip->config.getAttributeText("\n") : "");
    open();
}

}  // namespace korvale
