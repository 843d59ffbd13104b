/*
 * Turns the rows of the tactics tables into lookup tables and works out what a tactic gives a
 * player in one slot of a formation. The loaders refill separate tables and may run in any order,
 * as none reads what another has stored. getBonus joins the formation's codes, the level's step
 * and the favoured positions, so it yields nothing until all three are loaded.
 */
#include "data/tables/squad/TacticsConfig.h"

#include "data/tables/reading/RowReader.h"
#include "runtime/base/Contains.h"

#include <algorithm>

namespace korvale {

void TacticsConfig::loadUnlocks(const XmlElement& root) {
    unlocks_ = {};
    fillMap(unlocks_, &TacticsUnlockVo::id, root, "tacticsUnLocks");
}

void TacticsConfig::loadFormationConfig(const XmlElement& root) {
    codes_ = {};
    places_ = {};
    fillMap(codes_, &FormationCodesVo::id, root, "formationList");
    fillMap(places_, &FormationPosVo::id, root, "formationDesc");
}

void TacticsConfig::loadAdditionPlaces(const XmlElement& root) {
    additionPlaces_ = {};
    for (const XmlElement& row : rowsOf(root, "tacticsFormations"))
        additionPlaces_.put({readValue<std::int32_t>(row, "id"), readValue<std::int32_t>(row, "formationId")},
                            readValue<std::vector<std::int32_t>>(row, "additionPlace"));
}

void TacticsConfig::loadUps(const XmlElement& root) {
    ups_ = {};
    for (const XmlElement& row : rowsOf(root, "tacticsUps")) {
        auto up = readRow<TacticsUpVo>(row, Rule::Copied);
        // Thresholds aren't listed in fields: an attribute whose name attributeOf recognises
        // becomes one. Zero or negative values set no condition and are dropped.
        for (const pugi::xml_attribute& attribute : row.attributes()) {
            const auto attr = attributeOf(attribute.name());
            const auto value = attr ? readValue<std::int32_t>(row, attribute.name()) : 0;
            if (value > 0) up.thresholds.push_back({*attr, value});
        }
        // Read before the move, since the arguments of one call are evaluated in no fixed order.
        const Key key{up.id, up.level};
        ups_.put(key, std::move(up));
    }
}

const std::vector<std::int32_t>& TacticsConfig::getAdditionPlaces(std::int32_t tacticsId,
                                                                  std::int32_t formationId) const {
    // Lets an unknown pair yield an empty list by reference, so callers need no null check.
    static const std::vector<std::int32_t> none;
    const auto* places = additionPlaces_.find(Key{tacticsId, formationId});
    return places ? *places : none;
}

const TacticsUpVo* TacticsConfig::getUp(std::int32_t tacticsId, std::int32_t level) const {
    return ups_.find(Key{tacticsId, level});
}

std::optional<TacticsBonus> TacticsConfig::getBonus(std::int32_t tacticsId, std::int32_t level,
                                                    std::int32_t formationId, std::size_t slot,
                                                    const AttrSet<double>& attributes) const {
    const FormationCodesVo* formation = getFormationCodes(formationId);
    const TacticsUpVo* step = getUp(tacticsId, level);
    // Checked from left to right, so codes is read only through a valid pointer and codes[slot]
    // below stays in range.
    if (!formation || slot >= formation->codes.size() || !step) return std::nullopt;
    const std::vector<std::int32_t>& favoured = getAdditionPlaces(tacticsId, formationId);
    if (!rt::contains(favoured, formation->codes[slot])) return std::nullopt;
    // With thresholds 60 and 50, attributes 60 and 49.5 miss the second, so additionF is used.
    // Without thresholds all_of is true and additionS applies.
    const bool fits = std::ranges::all_of(step->thresholds, [&](const TacticsUpVo::Threshold& asked) {
        return attributes[asked.attribute] >= asked.value;
    });
    return TacticsBonus{fits ? step->additionS : step->additionF, fits};
}

}  // namespace korvale
