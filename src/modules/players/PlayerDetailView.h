#pragma once

#include "modules/lineup/FetterView.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"

namespace korvale {

struct PlayerConfigInfo;

// The details of a footballer from the player table, with his initial values. A heat map on a pitch shows his
// strengths.
class PlayerDetailView {
public:
    explicit PlayerDetailView(Skin skin);
    // Bonds are highlighted if all their players are in `keys`, by default the user's players.
    void show(const PlayerConfigInfo& player, const std::optional<std::vector<std::int32_t>>& keys = {});

private:
    void spreadHeat(const PlayerProperty& values);

    BaseView skin_;
    PlayerAvatarCard card_;
    rt::Scope spreading_;
    ScrollList<FetterView, FetterInfo, &FetterInfo::id> fetters_{
        skin_.clip("bonds/fetterListHolder"),
        {.padding = 8, .selectable = false},
        [] { return std::make_unique<FetterView>("assets.player.FetterSmallRowSkin", FetterView::Pair::Close); },
        [](FetterView& row, const FetterInfo& info) { row.show(info); }};
};

}  // namespace korvale
