/*
 * Computes what a piece of equipment is worth and the texts that describe it. The piece supplies
 * its base attributes, EquipStrengthenConfig the growth ratios for its id and levels, and
 * EquipExclusiveConfig the bonus rows. getPower() joins all three for one player, whereas
 * getGrowth() leaves the exclusive bonus out and getExclusiveText() shows it without checking a
 * player.
 */
#include "data/tables/goods/EquipConfig.h"

#include "data/Percents.h"
#include "data/tables/reading/RowReader.h"
#include "runtime/base/Numbers.h"

#include <numeric>

namespace korvale {

std::int32_t EquipConfigInfo::exclusiveId(ExclusiveKind kind) const {
    switch (kind) {
        case ExclusiveKind::Place:
            return exclusivePlace;
        case ExclusiveKind::Club:
            return exclusiveClub;
        case ExclusiveKind::Player:
            return exclusivePlayer;
        case ExclusiveKind::None:
            break;
    }
    // 0 stands for no exclusive bonus, and getMatching() returns null for it.
    return 0;
}

std::int32_t EquipConfigInfo::cost() const {
    return std::accumulate(attributes.values.begin(), attributes.values.end(), 0);
}

std::int32_t EquipConfigInfo::getPower(const PlayerConfigInfo& player, std::int32_t level,
                                       std::int32_t refineLevel) const {
    const EquipStrengthenConfig& strengthen = EquipStrengthenConfig::instance();
    const double strengthened = 1 + strengthen.getStrengthenRatio(srcID, level);
    const double refined = strengthen.getRefineRatio(srcID, refineLevel);
    // Two products, as on the server: a single product can be rounded down to a different number.
    const auto grown = [&](double value) { return value * strengthened + value * refined; };
    // A piece without exclusive ids ends up as Club with id 0, which matches nobody and so leads
    // to the fallback below.
    const ExclusiveKind kind = exclusivePlayer != 0  ? ExclusiveKind::Player
                               : exclusivePlace != 0 ? ExclusiveKind::Place
                                                     : ExclusiveKind::Club;
    // Rounded down after each attribute. With attributes 10 and 5, growth of 1.1 + 0.2 and a bonus
    // of 0.1 on the first, 13 * 1.1 gives 14, then 14 + 6.5 gives 20.
    std::int32_t total = 0;
    if (const auto* match = EquipExclusiveConfig::instance().getMatching(kind, exclusiveId(kind), player))
        for (const Attr a : allAttributes)
            total = rt::saturateToInt(total + grown(attributes[a]) * (1 + match->attributes[a]));
    // Without a match the growth applies to the plain sum, rounded once: attributes 10 and 5 then
    // give 19.5, so 19.
    return total != 0 ? total : rt::saturateToInt(grown(cost()));
}

std::string EquipConfigInfo::getAttributeText(std::string_view separator) const {
    std::string text;
    for (const Attr a : allAttributes)
        if (attributes[a] > 0)
            text += fmt::format("{}{}+{}", text.empty() ? "" : separator, attributeName(a), attributes[a]);
    return text;
}

std::string EquipConfigInfo::getExclusiveText(ExclusiveKind kind, std::string_view separator) const {
    const EquipExclusiveVo* bonus = EquipExclusiveConfig::instance().getExclusive(kind, exclusiveId(kind));
    std::string text;
    if (!bonus) return text;
    // The bonus multiplies the piece's own attribute, so a bonus on an attribute that the piece
    // lacks would add nothing and is not listed.
    for (const Attr a : allAttributes)
        if (bonus->attributes[a] > 0 && attributes[a] > 0)
            text += fmt::format("{}{}+{}", text.empty() ? "" : separator, attributeName(a),
                                rt::shortest(bonus->attributes[a]));
    return text;
}

std::vector<AttributeGrowth> EquipConfigInfo::getGrowth(std::int32_t level, std::int32_t refineLevel) const {
    const EquipStrengthenConfig& strengthen = EquipStrengthenConfig::instance();
    const double grown = 1 + strengthen.getStrengthenRatio(srcID, level);
    const double refined = strengthen.getRefineRatio(srcID, refineLevel);
    std::vector<AttributeGrowth> values;
    // The first number includes the base value, the second is the refining share alone, and each
    // is made whole separately.
    for (const Attr a : allAttributes)
        if (attributes[a] > 0)
            values.push_back(
                {a, std::to_string(wholeValue(grown * attributes[a])), wholeValue(refined * attributes[a])});
    return values;
}

void EquipConfig::parseEquips(const XmlElement& root) {
    equips_ = {};
    fillMap(equips_, &EquipConfigInfo::srcID, root, nullptr);
}

}  // namespace korvale
