/*
 * Declares the gear page, which joins two separate skins, the slots and their buttons, so that
 * both are shown and hidden together.
 */
#pragma once

#include "data/squad/Outfits.h"
#include "modules/players/PlayerEquipInfoPanel.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerPosLevelHead.h"

#include <memory>
#include <vector>

namespace korvale {

// The page of a player's gear: four equipment slots and two for endorsement cards.
class PlayerGearPage {
public:
    PlayerGearPage(Skin page, Skin buttons);

    void show(const PlayerPtr& player);
    void setVisible(bool visible);

private:
    // One slot on the page. Kind and number together identify it to Outfits; `better` refers to a
    // mark inside page_ and isn't owned.
    struct Place {
        Place(Outfits::Kind kind, std::int32_t number, Skin holder, rt::DisplayObject& better)
            : kind(kind), number(number), head(std::move(holder)), better(better) {}
        Outfits::Kind kind;
        std::int32_t number;
        PlayerPosLevelHead head;
        rt::DisplayObject& better;
    };
    void tap(const Place& place);
    void dress();
    void strengthenAll();

    // Declared before the buttons, whose initialisers take clips from buttons_.
    BaseView page_, buttons_;
    PlayerPtr player_;
    std::vector<std::unique_ptr<Place>> places_;
    HButton quickEquipBtn_{buttons_.clip("quickEquipBtn")}, strengthenBtn_{buttons_.clip("strengthenBtn")};
    // Null until a slot is first tapped.
    std::unique_ptr<PlayerEquipInfoPanel> panel_;
    CallLater renewing_;
    rt::Scope scope_;
};

}  // namespace korvale
