#pragma once

#include "data/Goods.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/goods/EquipConfig.h"

#include <array>
#include <cstdint>
#include <string>

namespace korvale {

// A piece of equipment or an endorsement card. It has a unique id, and can be strengthened and refined.
struct GearInfo : GoodsInfo {
    GearInfo(std::string uniqueId, std::int32_t srcID, std::int32_t level, std::int32_t refineLevel);

    std::int32_t refineLevel;
};

struct PlayerEquipInfo : GearInfo {
    // Throws BadEntry if the tables don't have the equipment.
    PlayerEquipInfo(std::string uniqueId, std::int32_t srcID, std::int32_t level = 1, std::int32_t refineLevel = 0);

    std::int32_t cost() const { return config.cost(); }
    auto rank() const { return std::array{config.quality, config.pos, config.cost()}; }  // sorted in descending order

    const EquipConfigInfo& config;
};

// An endorsement card.
struct AdCardItemInfo : GearInfo {
    AdCardItemInfo(std::string uniqueId, std::int32_t srcID, std::int32_t level = 1, std::int32_t refineLevel = 0);

    std::int32_t cost() const;  // at its level and refine level
    auto rank() const { return std::array{config.quality, config.cost}; }

    const AdCardVo& config;
};

}  // namespace korvale
