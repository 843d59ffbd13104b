/*
 * Opens the module that shows another player's card, filled with a made-up footballer who wears
 * two pieces of equipment.
 */
#include "data/squad/PlayerInfo.h"
#include "runtime/skin/Library.h"
#include "tools/pilot/gallery/Gallery.h"
#include "ui/module/ModuleManager.h"

#include <any>

namespace korvale {
namespace pilot {

// The card that rankings open for another club's footballer.
void showPlayerCard(Sheet& sheet) {
    const auto player = std::make_shared<PlayerInfo>(5001, "1");
    player->fixedLevel = 62, player->star = 5, player->evolve = 3;
    player->setEquip(4, std::make_shared<PlayerEquipInfo>("1", 3051401, 12, 2));
    player->setEquip(1, std::make_shared<PlayerEquipInfo>("2", 3051111, 3));
    const std::shared_ptr<IModule> card = ModuleManager::classes().at("OtherPlayerInfoControl")(
        {"OtherPlayerInfoModule", rt::library().skin("assets.OtherPlayerInfoPanelSkin")});
    // The data is set before the card is shown. The sheet then keeps the card, since the local
    // pointer ends with this function.
    card->setData(PlayerPtr(player));
    card->show();
    sheet.keep(card);
}

}  // namespace pilot
}  // namespace korvale
