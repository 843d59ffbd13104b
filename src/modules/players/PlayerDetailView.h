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
    void show(const PlayerConfigInfo& player);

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
