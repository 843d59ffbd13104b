#include "ui/cells/PitchMan.h"

#include "data/squad/PlayerInfo.h"
#include "runtime/text/TextField.h"
#include "ui/cells/CellLook.h"

namespace korvale {

PitchMan::PitchMan(Skin skin) : BaseView(std::move(skin)) {}

void PitchMan::show(const PlayerInfo& player) {
    constexpr int evolvedRing = 6;
    constexpr std::size_t longestName = 4;
    clip("ring").gotoAndStop(player.evolve > 0 ? evolvedRing : player.config.quality);
    text("plate/nameTxt").setText(cutName(player.config.name, longestName));
    text("lvTxt").setText(std::to_string(player.lv()));
    face_.show(player.config.iconUrl());
}

}  // namespace korvale
