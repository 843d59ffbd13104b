#pragma once

#include "modules/players/PlayerDetailView.h"

namespace korvale {

// The panel of a footballer as the catalogue knows him, opened by his picture in any list of goods.
class PlayerInfoPop final : public PopUpPanel {
public:
    PlayerInfoPop() : PopUpPanel("assets.playerPop") {}
    void show(const PlayerConfigInfo& player) {
        view_.show(player);
        open();
    }

private:
    PlayerDetailView view_{clip("facts")};
};

}  // namespace korvale
