/*
 * Fills a player's row and empties it again; the icon is left to the base class, and marks that
 * the skin lacks are skipped.
 */
#include "ui/cells/PlayerListItemBase.h"

#include "runtime/text/TextField.h"

#include <fmt/format.h>

namespace korvale {

PlayerListItemBase::PlayerListItemBase(Skin skin) : PlayerIconItemBase(std::move(skin)) {
    // Named in full, because overrides in derived classes aren't reached during construction.
    PlayerListItemBase::clean();
}

void PlayerListItemBase::show(const PlayerInfo& player) {
    PlayerIconItemBase::show(player.srcID, player.evolve);
    name_.setText(player.config.name);
    level_.setText(fmt::format("等级{}", player.lv()));
    showMark(position_, player.config.pos);
    showMark(famous_, player.config.famous);
}

void PlayerListItemBase::clean() {
    PlayerIconItemBase::clean();
    name_.setText("");
    level_.setText("");
    showMark(position_, 0);
    showMark(famous_, 0);
}

}  // namespace korvale
