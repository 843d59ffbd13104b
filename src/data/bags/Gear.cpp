/*
 * Builds gear records from a unique id, a table id and levels. Each derived type ties its piece to
 * a table row by reference, so the row must outlive the piece.
 */
#include "data/bags/Gear.h"

#include "data/Entries.h"

#include <utility>

namespace korvale {

// Both levels pass through `readLevel` before they are stored. The unique id is set in the body,
// because the base constructor isn't given it.
GearInfo::GearInfo(std::string uniqueId, std::int32_t srcID, std::int32_t level, std::int32_t refineLevel)
    : GoodsInfo(srcID, 1, readLevel(level)), refineLevel(readLevel(refineLevel)) {
    id = std::move(uniqueId);
}

PlayerEquipInfo::PlayerEquipInfo(std::string uniqueId, std::int32_t srcID, std::int32_t level, std::int32_t refineLevel)
    : GearInfo(std::move(uniqueId), srcID, level, refineLevel),
      config(requireRow(EquipConfig::instance().getConfig(srcID), srcID)) {}

AdCardItemInfo::AdCardItemInfo(std::string uniqueId, std::int32_t srcID, std::int32_t level, std::int32_t refineLevel)
    : GearInfo(std::move(uniqueId), srcID, level, refineLevel),
      config(requireRow(AdCardConfig::instance().getAdCard(srcID), srcID)) {}

// Computed at each call, so it follows later level changes.
std::int32_t AdCardItemInfo::cost() const {
    return EquipStrengthenConfig::instance().getAdCardPower(srcID, level, refineLevel);
}

}  // namespace korvale
