#include "modules/players/PlayerDetailView.h"

#include "data/GameDefine.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/tables/squad/FetterConfig.h"
#include "data/tables/squad/FormationLayout.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <cctype>

namespace korvale {
namespace {

constexpr std::uint32_t gold = 0xF8D203, white = 0xFFFFFF;

}  // namespace

std::set<std::int32_t> ownedPlayerIds() {
    FormationData& squad = FormationData::instance();
    std::set<std::int32_t> ids;
    for (const PlayerPtr& player : squad.players()) ids.insert(player->srcID);
    return ids;
}

std::string fetterText(std::int32_t playerId, const std::set<std::int32_t>& owned) {
    std::string lines;
    for (const FetterVo* fetter : FetterConfig::instance().getPlayerFetters(playerId, true)) {
        const bool complete = std::ranges::all_of(fetter->groups, [&](std::int32_t id) { return owned.contains(id); });
        const std::uint32_t colour = complete ? gold : white;
        std::vector<std::string> names;
        for (const std::int32_t id : fetter->groups)
            if (const auto* player = PlayerConfig::instance().getPlayerConfig(id)) names.push_back(player->name);
        lines += fmt::format("<font color='#{:06X}'>【{}】 {}\n  {}</font>\n", colour, fetter->name,
                             fmt::join(names, "、"), fmt::join(fetter->getBonusTexts(colour), "、"));
    }
    return lines;
}

PlayerDetailView::PlayerDetailView(Skin skin) : skin_(std::move(skin)) {
    card_.showLights = true;
    card_.placeIn(skin_.clip("avatarHolder"));
    fetters_.bounces = true;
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
    fetterTxt_.setMarkup(fetterText(config.configId, ownedPlayerIds()));
    fetters_.scrollTo({0, 0}, false);
}

}  // namespace korvale
