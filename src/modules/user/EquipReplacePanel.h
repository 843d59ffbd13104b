#pragma once

#include "ui/Screens.h"

#include <cstdint>

namespace korvale {

struct PlayerInfo;

// The panel with the equipment in one slot of another club's player. An empty slot leaves its texts empty. The owner
// connects the buttons.
class EquipReplacePanel final : public PopUpPanel {
public:
    EquipReplacePanel() : PopUpPanel("assets.PlayerEquipInfoPanelSkin") { piece_.placeIn(clip("infoShower")); }
    void show(const PlayerInfo& player, std::int32_t place);

    HButton addBtn{clip("addBtn")}, delBtn{clip("delBtn")};

private:
    ItemCell piece_;
};

}  // namespace korvale
