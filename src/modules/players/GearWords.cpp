/*
 * Words a piece of gear for display: its value, its level caps at the manager's current level, and
 * its exclusive bonuses as coloured markup. Each function works from its arguments and the shared
 * tables and keeps no state.
 */
#include "modules/players/GearWords.h"

#include "data/user/UserData.h"

#include <cmath>

namespace korvale {

std::string gearValueText(Outfits::Kind kind, double value) {
    return kind == Outfits::Kind::AdCard ? fmt::format("{:g}%", std::round(value * 100) / 100)
                                         : fmt::format("{:.0f}", value);
}

// The caps follow the manager's level at the time of the call, so ask again after he has risen.
GearCaps capsOf(const GearPiece& piece) {
    const GoodsKind kind = piece.kind() == Outfits::Kind::AdCard ? GoodsKind::AdCard : GoodsKind::Equip;
    return EquipRefineLevelConfig::instance().getCaps(UserData::instance().userInfo.lv(), kind, piece.quality());
}

std::string exclusiveText(const GearPiece& piece, const PlayerInfo* wearer) {
    if (!piece.isExclusive()) return piece.equip() ? "这是一件普通的装备" : "";
    const EquipConfigInfo& config = piece.equip()->config;
    std::string lines;
    for (const ExclusiveKind kind : {ExclusiveKind::Player, ExclusiveKind::Place, ExclusiveKind::Club}) {
        const std::int32_t id = config.exclusiveId(kind);
        const EquipExclusiveVo* record = EquipExclusiveConfig::instance().getExclusive(kind, id);
        if (!record) continue;
        // A null wearer makes every bonus inactive.
        const bool active = wearer && EquipExclusiveConfig::instance().getMatching(kind, id, wearer->config);
        std::string line = fmt::format("装备于{}{}时{}", record->name, kind == ExclusiveKind::Club ? "球员" : "",
                                       active ? "（激活）" : "");
        for (const Attr attribute : allAttributes)
            if (config.attributes[attribute] > 0 && record->attributes[attribute] > 0)
                line += fmt::format(" {}+{:.0f}%", attributeName(attribute),
                                    std::floor(record->attributes[attribute] * 100 + 1e-6));
        if (!lines.empty()) lines += "\n";
        lines += fmt::format("<font color='#{}'>{}</font>", active ? "FFFF33" : "BEFB3C", line);
    }
    return lines;
}

}  // namespace korvale
