#include "modules/players/GearWords.h"

#include "data/user/UserData.h"

#include <cmath>

namespace korvale {

std::string gearValueText(Outfits::Kind kind, double value) {
    return kind == Outfits::Kind::AdCard ? fmt::format("{:g}%", std::round(value * 100) / 100)
                                         : fmt::format("{:.0f}", value);
}

GearCaps GearCaps::of(const GearPiece& piece) {
    const std::int32_t manager = UserData::instance().userInfo.lv();
    const EquipRefineLevelVo* row = EquipRefineLevelConfig::instance().getLevelCaps(manager);
    if (!row) return {};
    const bool card = piece.kind() == Outfits::Kind::AdCard;
    const std::vector<bool>& opens = card ? row->adRefineOpens : row->refineOpens;
    const auto quality = std::size_t(piece.quality() - 1);
    const bool refines = quality < opens.size() && opens[quality];
    return card ? GearCaps{row->adLevel, row->adRefineLevel, refines}
                : GearCaps{row->equipLevel, row->equipRefineLevel, refines};
}

std::string exclusiveText(const GearPiece& piece, const PlayerInfo* wearer) {
    if (!piece.isExclusive()) return piece.equip() ? "这是一件普通的装备" : "";
    const EquipConfigInfo& config = piece.equip()->config;
    std::string lines;
    for (const ExclusiveKind kind : {ExclusiveKind::Player, ExclusiveKind::Place, ExclusiveKind::Club}) {
        const std::int32_t id = config.exclusiveId(kind);
        const EquipExclusiveVo* record = EquipExclusiveConfig::instance().getExclusive(kind, id);
        if (!record) continue;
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
