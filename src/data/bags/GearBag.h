#pragma once

#include "data/bags/Gear.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace korvale {

struct PlayerInfo;

// Gear with unique ids, sorted by rank. Players who wear gear point to the same record.
template <class Gear>
class GearBag {
public:
    using GearPtr = std::shared_ptr<Gear>;

    const std::vector<GearPtr>& items() const { return gear_; }
    GearPtr getItem(std::string_view id) const {
        const auto at = find(id);
        return at == gear_.end() ? nullptr : *at;
    }
    std::uint32_t getItemNum(std::int32_t srcID) const {
        return std::uint32_t(std::ranges::count(gear_, srcID, &GoodsInfo::srcID));
    }
    bool hasItem(std::int32_t srcID) const { return getItemNum(srcID) > 0; }

    void addItem(GearPtr gear) {
        const auto place = std::ranges::upper_bound(gear_, gear->rank(), std::greater{}, &Gear::rank);
        gear_.insert(place, std::move(gear));
    }
    bool delPropByID(std::string_view id) {
        return std::erase_if(gear_, [id](const GearPtr& gear) { return gear->id == id; }) > 0;
    }

    std::vector<GearPtr> getFree() const;  // gear that no player wears, the most valuable first

private:
    auto find(std::string_view id) const { return std::ranges::find(gear_, id, &GoodsInfo::id); }

    std::vector<GearPtr> gear_;
};

class PlayerEquipBag : public GearBag<PlayerEquipInfo> {
public:
    // Free equipment for a slot, that with the most power for the player first.
    std::vector<GearPtr> getFreeEquipsForPlayer(std::int32_t pos, const PlayerInfo* player) const;
};

class AdCardBag : public GearBag<AdCardItemInfo> {};

}  // namespace korvale
