/*
 * Turns a piece of gear into what a view displays: value texts, level caps, the manager level that
 * next raises a cap, exclusive bonuses and a large picture. The functions keep no state of their
 * own; caps depend on the manager's current level in UserData. Bonuses come back as separate
 * fields without markup, so the caller decides on the layout.
 */
#include "modules/players/GearTexts.h"

#include "data/Percents.h"
#include "data/user/UserData.h"

#include <cmath>

namespace korvale {
namespace {

// Takes the manager level as an argument so that nextRiseOf() can ask about levels not yet
// reached.
GearCaps capsAt(std::int32_t managerLevel, const GearPiece& piece) {
    const GoodsKind kind = piece.kind() == Outfits::Kind::AdCard ? GoodsKind::AdCard : GoodsKind::Equip;
    return EquipRefineLevelConfig::instance().getCaps(managerLevel, kind, piece.quality());
}

}  // namespace

std::string gearValueText(Outfits::Kind kind, double value) {
    return kind == Outfits::Kind::AdCard ? fmt::format("{:g}%", std::round(value * 100) / 100)
                                         : fmt::format("{:.0f}", value);
}

GearCaps capsOf(const GearPiece& piece) {
    return capsAt(UserData::instance().userInfo.lv(), piece);
}

// Tries the levels above the current one until the table has no row. If the cap is 30 now and at
// levels 21 and 22, and 35 at 23, the result is 23. The member pointer selects which cap is
// compared.
std::int32_t nextRiseOf(const GearPiece& piece, std::int32_t GearCaps::*cap) {
    const std::int32_t now = capsOf(piece).*cap;
    for (std::int32_t level = UserData::instance().userInfo.lv() + 1;
         EquipRefineLevelConfig::instance().getLevelCaps(level); ++level)
        if (capsAt(level, piece).*cap > now) return level;
    return 0;
}

std::vector<GearBonus> exclusiveBonuses(const GearPiece& piece, const PlayerInfo* wearer) {
    std::vector<GearBonus> bonuses;
    if (!piece.isExclusive()) return bonuses;
    const EquipConfigInfo& config = piece.equip()->config;
    for (const ExclusiveKind kind : {ExclusiveKind::Player, ExclusiveKind::Place, ExclusiveKind::Club}) {
        const std::int32_t id = config.exclusiveId(kind);
        const EquipExclusiveVo* record = EquipExclusiveConfig::instance().getExclusive(kind, id);
        if (!record) continue;
        GearBonus bonus{.kind = kind, .whom = {}, .attributes = {}, .active = false};
        // Must be set before whom is formatted, as the text carries the active mark.
        bonus.active = wearer && EquipExclusiveConfig::instance().getMatching(kind, id, wearer->config);
        bonus.whom = fmt::format("装备于{}{}时{}", record->name, kind == ExclusiveKind::Club ? "球员" : "",
                                 bonus.active ? "（激活）" : "");
        for (const Attr attribute : allAttributes) {
            if (config.attributes[attribute] <= 0 || record->attributes[attribute] <= 0) continue;
            if (!bonus.attributes.empty()) bonus.attributes += " ";
            bonus.attributes +=
                fmt::format("{}+{}%", attributeName(attribute), wholePercents(record->attributes[attribute]));
        }
        bonuses.push_back(std::move(bonus));
    }
    return bonuses;
}

void showOnBench(PictureSlot& place, const GearPiece& piece) {
    std::string path = piece.equip() ? piece.equip()->config.iconUrl() : piece.card()->config.iconUrl();
    place.show(path);
    // The same file name is looked up in a "big/" subfolder: "a/b.png" becomes "a/big/b.png".
    // insert() changes path itself, so the plain icon has to be passed first.
    place.showWhenLoaded(path.insert(path.rfind('/') + 1, "big/"));
}

}  // namespace korvale
