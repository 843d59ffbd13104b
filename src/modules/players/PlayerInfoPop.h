#pragma once

#include "modules/players/PlayerDetailView.h"

namespace korvale {

// A footballer as the catalogue knows him, over what was there: from the picture of a footballer in any list of goods.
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
