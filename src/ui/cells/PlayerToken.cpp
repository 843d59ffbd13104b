/*
 * Fills a portrait from a player's data.
 */
#include "ui/cells/PlayerToken.h"

#include "data/squad/PlayerInfo.h"
#include "runtime/text/TextField.h"
#include "ui/cells/CellLook.h"

namespace korvale {

PlayerToken::PlayerToken(Skin skin) : BaseView(std::move(skin)) {}

void PlayerToken::show(const PlayerInfo& player) {
    constexpr std::size_t maxNameLength = 4;
    // The frame depends on both his quality and how far he has evolved.
    clip("ring").gotoAndStop(quality::shown(player.config.quality, player.evolve));
    // The name is a child of the plate, which hideName() hides; show() doesn't make it visible
    // again.
    text("plate/nameTxt").setText(cutName(player.config.name, maxNameLength));
    text("lvTxt").setText(std::to_string(player.lv()));
    face_.show(player.config.iconUrl());
}

}  // namespace korvale
