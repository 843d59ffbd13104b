/*
 * Loads the handbook's player groups and the kits from XML, each into its own container that is
 * emptied first. Kits 0 and 1 are required on loading because getCloth falls back on them.
 */
#include "data/tables/squad/ManualConfig.h"

#include "data/tables/reading/RowReader.h"

namespace korvale {

void ManualConfig::init(const XmlElement& root) {
    manuals_.clear();
    for (const XmlElement& row : rowsOf(root, "manuals")) {
        ManualVo& manual = manuals_.emplace_back(readRow<ManualVo>(row, Rule::Typed));
        for (std::size_t i = 0; i < manual.finish.size(); ++i) {
            // The awards are in numbered columns, finish0 with award0 up to finish5 with award5,
            // which the field list doesn't cover.
            const std::string number = std::to_string(i);
            rows::read(row, ("finish" + number).c_str(), Rule::Typed, manual.finish[i]);
            rows::read(row, ("award" + number).c_str(), Rule::Typed, manual.award[i]);
        }
    }
}

void PlayerClothConfig::loadTable(const XmlElement& root) {
    cloths_ = {};
    fillMap(cloths_, &PlayerClothVo::clothId, root, "playerCloths");
    if (!cloths_.find(0) || !cloths_.find(1)) throw RowError(root.child("playerCloths"), "", "no kit 0 or 1");
}

const PlayerClothVo& PlayerClothConfig::getCloth(std::int32_t clothId, bool isHome) const {
    static const PlayerClothVo plain;
    const PlayerClothVo* kit = cloths_.find(clothId);
    if (!kit) kit = cloths_.find(isHome ? 0 : 1);
    // The plain kit serves only while no table is loaded.
    return kit ? *kit : plain;
}

}  // namespace korvale
