#include "modules/players/PlayerDetailView.h"

#include "data/GameDefine.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/tables/squad/FormationLayout.h"

#include <algorithm>
#include <cctype>

namespace korvale {

PlayerDetailView::PlayerDetailView(Skin skin) : skin_(std::move(skin)) {
    card_.showLights = true;
    card_.placeIn(skin_.clip("avatarHolder"));
}

void PlayerDetailView::show(const PlayerConfigInfo& config) {
    const PlayerInfo player(config.configId);
    const LineupInfo& lineup = FormationData::instance().lineup();
    card_.show(player, lineup);
    const PlayerProperty values = whole(player.noMedalBaseProp());
    for (const Attr attribute : allAttributes) {
        std::string key = attributeKey(attribute);
        key.front() = char(std::toupper(static_cast<unsigned char>(key.front())));
        skin_.text("txt" + key).setText(fmt::format("{:.0f}", values[attribute]));
    }
    skin_.text("txtFightNum").setText(std::to_string(FightCapacityUtil::playerFightPower(player, lineup)));
    skin_.clip("mcMaxQuality").gotoAndStop(config.quality);
    skin_.text("txtMaxQuality").setText(GameDefine::PLAYER_FAMOUS_CH[std::size_t(std::clamp(config.famous, 0, 4))]);
    skin_.text("txtPosName").setText(FormationLayout::getPosName(config.pos));
    skin_.text("txtClubName").setText(config.clubName);
    fetters_.setData(FetterInfo::of(config.configId, FormationData::instance().playerSrcIDs()));
}

}  // namespace korvale
