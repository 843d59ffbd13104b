#pragma once

#include "modules/players/PlayerDetailView.h"

namespace korvale {

// The panel with the details of a footballer from the player table. It opens when his picture in a list of goods is
// tapped.
class PlayerInfoPop final : public PopUpPanel {
public:
    PlayerInfoPop() : PopUpPanel("assets.playerPop") {}
    void show(const PlayerConfigInfo& player, const std::optional<std::vector<std::int32_t>>& keys = {}) {
        view_.show(player, keys);
        open();
    }

private:
    PlayerDetailView view_{clip("facts")};
};

}  // namespace korvale
