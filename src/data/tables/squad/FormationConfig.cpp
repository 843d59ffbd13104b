/*
 * Fills three tables from XML rows and answers lookups from them. Additions and restrains are
 * keyed by formation and level together, upgrade costs by level alone. Each load method empties
 * its own table first and needs none of the others to have run. The lookups return pointers into
 * these tables, so a reload ends their validity.
 */
#include "data/tables/squad/FormationConfig.h"

#include "data/tables/reading/RowReader.h"
#include "runtime/base/Numbers.h"

namespace korvale {
namespace {

// Appends the attributes that the row lowers, in the row's order. The first value found sets the percentage.
void collectKeys(const XmlElement& row, std::vector<Attr>& keys, std::int32_t& percent) {
    for (const pugi::xml_attribute& attribute : row.attributes()) {
        const auto attr = attributeOf(attribute.name());
        const double value = attr ? readValue<double>(row, attribute.name()) : 0;
        // Columns that aren't attributes, such as the id, count as 0 and leave here, so the
        // dereference below is reached only with a known attribute.
        if (!(value > 0)) continue;
        keys.push_back(*attr);
        // A value of 0.25 gives 25. Zero means not set yet, so a second row for the same key keeps
        // the first row's percentage.
        if (percent == 0) percent = rt::saturateToInt(value * 100);
    }
}

}  // namespace

void FormationConfig::loadAdditions(const XmlElement& root) {
    additions_ = {};
    fillMap(
        additions_,
        [](const FormationAdditionVo& a) {
            return Key{a.id, a.level};
        },
        root, nullptr, Rule::Copied);
}

void FormationConfig::loadRestrains(const XmlElement& root) {
    restrains_ = {};
    for (const XmlElement& row : rowsOf(root)) {
        const Key key{readValue<std::int32_t>(row, "id"), readValue<std::int32_t>(row, "level")};
        const auto targets = readValue<std::vector<std::int32_t>>(row, "restrainTarget");
        FormationRestrainVo* vo = restrains_.find(key);
        if (vo) {
            // A further row for the same key adds its targets, and its attributes go to the second
            // target's list.
            vo->targets.insert(vo->targets.end(), targets.begin(), targets.end());
            collectKeys(row, vo->secondKeys, vo->percent);
            continue;
        }
        vo = &restrains_.put(key, {key[0], key[1], 0, targets, {}, {}});
        collectKeys(row, vo->firstKeys, vo->percent);
        // One row with several targets lowers the same attributes for both. The copy has to follow
        // collectKeys, which fills firstKeys.
        if (targets.size() > 1) vo->secondKeys = vo->firstKeys;
    }
}

void FormationConfig::loadUpConsumes(const XmlElement& root) {
    upConsumes_ = {};
    auto rows = rowsOf(root, "formationUpConsumes");
    // Keeps the first 14 rows, so the first formation's rows must lead the table.
    if (rows.size() > FORM_MAX_LV) rows.resize(FORM_MAX_LV);  // all formations cost the same as the first one
    for (const XmlElement& row : rows)
        upConsumes_.put(readValue<std::int32_t>(row, "level"), readValue<std::vector<ConsumeVo>>(row, "consume"));
}

const FormationAdditionVo* FormationConfig::getAddition(std::int32_t formationId, std::int32_t level) const {
    return additions_.find(Key{formationId, level});
}

const FormationRestrainVo* FormationConfig::getRestrain(std::int32_t formationId, std::int32_t level) const {
    return restrains_.find(Key{formationId, level});
}

}  // namespace korvale
