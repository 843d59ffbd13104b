#include "server/pictures/Pictures.h"

#include "data/tables/league/LeagueConfig.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/tables/squad/ManualConfig.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/base/Numbers.h"
#include "server/world/Kits.h"

#include <fmt/format.h>

namespace korvale::server {

PictureTables copyPictureTables() {
    PictureTables tables;
    for (const PlayerConfigInfo& player : PlayerConfig::instance().players())
        tables.footballers[player.icon] = {player.quality, player.pos, player.clubId};
    const auto addKits = [&](const auto& clubs, auto crest, auto name) {
        for (const auto& club : clubs) {
            const PlayerClothVo& kit = PlayerClothConfig::instance().getCloth(kitOfClub(club.*name));
            tables.kits[fmt::to_string(club.*crest)] = {fmt::format("#{:06X}", kit.clothColor),
                                                        fmt::format("#{:06X}", kit.stripeColor),
                                                        rt::parseInt(kit.stripeIndex).value_or(1)};
        }
    };
    addKits(ManualConfig::instance().manuals(), &ManualVo::icon, &ManualVo::name);
    for (const LeagueVo& league : LeagueConfig::instance().leagues())
        addKits(league.clubs, &LeagueClubVo::icon, &LeagueClubVo::clubName);
    addKits(ExcellentConfig::instance().getExcellents(), &ExcellentClubVo::icon, &ExcellentClubVo::name);
    addKits(KingConfig::instance().getKingClubs(), &KingClubVo::icon, &KingClubVo::name);
    addKits(TopBattleConfig::instance().topClubs(), &TopBattleClubVo::icon, &TopBattleClubVo::name);
    addKits(EquipmentMatchConfig::instance().getMatches(), &EquipmentMatchVo::icon, &EquipmentMatchVo::name);
    addKits(AdCardMatchConfig::instance().getAdCardMatches(), &AdCardMatchVo::icon, &AdCardMatchVo::adCardName);
    return tables;
}

Picture Pictures::draw(const std::string& path, int scale) {
    {
        std::lock_guard lock(mutex_);
        if (const auto found = drawn_.find({path, scale}); found != drawn_.end()) return found->second;
    }
    const Drawing drawing = compose(path, tables_);
    if (drawing.elements.empty()) return nullptr;
    const int width = drawing.width * scale, height = drawing.height * scale;
    Picture picture =
        std::make_shared<const std::string>(drawings_.draw(drawing.elements, drawing.box, width, height).png());

    std::lock_guard lock(mutex_);
    if (drawn_.size() >= 4096) drawn_.clear();  // clients choose the paths, so the cache is limited
    return drawn_.emplace(std::pair(path, scale), std::move(picture)).first->second;
}

}  // namespace korvale::server
