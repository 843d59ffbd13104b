/*
 * Lists a player's bonds, worked out against everyone on the field and the bench of the given
 * line-up.
 */
#include "modules/lineup/PlayerFetterDescView.h"

#include <utility>

namespace korvale {

PlayerFetterDescView::PlayerFetterDescView(Skin skin)
    : BaseView(std::move(skin)),
      fetters_(clip("fettersHolder"), {.padding = 8.5f, .selectable = false},
               [](FetterView& row, const FetterInfo& info) { row.show(info); }) {}

void PlayerFetterDescView::show(const PlayerInfo& player, const LineupInfo& lineup) {
    std::vector<FetterInfo> fetters = FetterInfo::of(player.srcID, lineup.fieldAndBenchPlayerSrcID());
    // exchange() stores the new id and returns the old one: the same player goes through update(),
    // another through setData().
    if (std::exchange(player_, player.srcID) == player.srcID)
        fetters_.update(std::move(fetters));
    else
        fetters_.setData(std::move(fetters));
}

}  // namespace korvale
