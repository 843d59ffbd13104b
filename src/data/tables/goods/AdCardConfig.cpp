/*
 * Reads endorsement cards and chips from XML rows and works out what a card shows and gains.
 * parseAdCards() turns each positive player attribute of a row into a bonus with a ready-made
 * text, which joinAttrs() lists. getGrowth() combines the raw values with growth from
 * EquipStrengthenConfig, where a card without a row simply does not grow.
 */
#include "data/tables/goods/AdCardConfig.h"

#include "data/tables/goods/EquipStrengthenConfig.h"
#include "data/tables/reading/RowReader.h"
#include "runtime/base/Numbers.h"

#include <algorithm>
#include <cmath>

namespace korvale {

std::string AdCardVo::joinAttrs(std::string_view separator) const {
    std::string text;
    for (const Bonus& bonus : bonuses)
        text += fmt::format("{}{}+{}", text.empty() ? "" : separator, attributeName(bonus.attribute), bonus.text);
    return text;
}

std::vector<AttributeGrowth> AdCardVo::getGrowth(std::int32_t level, std::int32_t refineLevel) const {
    const EquipStrengthenConfig& strengthen = EquipStrengthenConfig::instance();
    const double levelBonus = strengthen.getStrengthenRatio(id, level);
    std::vector<AttributeGrowth> values;
    for (const Bonus& bonus : bonuses) {
        // Level growth is added to the bonus, not multiplied with it. Rounding to hundredths
        // removes floating-point error before the decimals are dropped: 0.02 + 0.015 becomes 3.5
        // and shows as +3%.
        const double percent = std::round((levelBonus + bonus.value) * 10'000) / 100;
        values.push_back({bonus.attribute, fmt::format("+{}%", rt::saturateToInt(percent)),
                          strengthen.getAdRefineValue(id, refineLevel)});
    }
    return values;
}

void AdCardConfig::parseAdCards(const XmlElement& root) {
    cards_ = {};
    for (const XmlElement& row : rowsOf(root, "adCards")) {
        auto card = readRow<AdCardVo>(row, Rule::Copied);
        for (const pugi::xml_attribute& attribute : row.attributes()) {
            const auto attr = attributeOf(attribute.name());
            const double value = attr ? readValue<double>(row, attribute.name(), Rule::Copied) : 0;
            // A name that is no player attribute has the value 0 and stops here, so attr is always
            // set below.
            if (!(value > 0)) continue;
            // The text is rounded to hundredths, 0.01234 reading 1.23%, while the stored value
            // stays exact for getGrowth().
            card.bonuses.push_back({*attr, fmt::format("{:g}%", std::round(value * 10'000) / 100), value});
            card.cost = rt::saturatingAdd(card.cost, rt::saturateToInt(value));
        }
        const std::int32_t id = card.id;
        cards_.put(id, std::move(card));
    }
}

void AdCardConfig::parseAdChips(const XmlElement& root) {
    chips_ = {};
    fillMap(chips_, &AdChipVo::id, root, "adChips", Rule::Copied);
}

// Scans the cards in table order and returns the first match, or null.
const AdCardVo* AdCardConfig::getAdCardByConsume(std::int32_t chipId) const {
    const auto takes = [&](const AdCardVo& card) {
        return std::ranges::any_of(card.consumes, [&](const ConsumeVo& each) { return each.id == chipId; });
    };
    const auto card = std::ranges::find_if(cards_, takes);
    return card == cards_.end() ? nullptr : &*card;
}

}  // namespace korvale
