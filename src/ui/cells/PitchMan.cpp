/*
 * Fills a player's figure with his face, level, shortened name and a ring for his quality.
 */
#include "ui/cells/PitchMan.h"

#include "data/squad/PlayerInfo.h"
#include "runtime/text/TextField.h"
#include "ui/cells/CellLook.h"

namespace korvale {

PitchMan::PitchMan(Skin skin) : BaseView(std::move(skin)) {}

void PitchMan::show(const PlayerInfo& player) {
    constexpr std::size_t longestName = 4;
    // The frame depends on evolution too, not only on the quality in the table.
    clip("ring").gotoAndStop(quality::shown(player.config.quality, player.evolve));
    text("plate/nameTxt").setText(cutName(player.config.name, longestName));
    text("lvTxt").setText(std::to_string(player.lv()));
    face_.show(player.config.iconUrl());
}

}  // namespace korvale
