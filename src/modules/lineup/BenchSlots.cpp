/*
 * Keeps each substitute in the same place while the bench list changes, and describes the places
 * for display.
 */
#include "modules/lineup/BenchSlots.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/tables/squad/FetterConfig.h"
#include "runtime/base/Contains.h"

#include <algorithm>

namespace korvale {

void BenchSlots::take(const std::vector<PlayerPtr>& bench) {
    for (PlayerPtr& player : players_)
        if (!rt::contains(bench, player)) player = nullptr;
    for (const PlayerPtr& player : bench) {
        if (rt::contains(players_, player)) continue;
        // The preferred place comes first, then the first free one. Leavers were cleared above, so
        // when A, B, C becomes A, C, D with place 1 preferred, D gets place 1. With no place free,
        // the player is left out.
        PlayerPtr* const place = players_[preferred_] ? std::ranges::find(players_, nullptr) : &players_[preferred_];
        if (place != players_.end()) *place = player;
    }
}

std::vector<BenchSlotData> BenchSlots::slots(std::int32_t managerLevel, bool superLeague) const {
    const FetterConfig& places = FetterConfig::instance();
    const std::int32_t open = places.getBenchOpenCount(managerLevel);
    std::vector<BenchSlotData> slots;
    for (std::size_t i = 0; i < players_.size(); ++i) {
        BenchSlotData& slot = slots.emplace_back(BenchSlotData{i, players_[i]});
        if (!slot.player && std::int32_t(i) >= open) slot.openLevel = places.getBenchOpenLevel(std::int32_t(i));
        if (slot.player && superLeague) slot.vitality = double(slot.player->vit) / FightCapacityUtil::fresh;
    }
    return slots;
}

}  // namespace korvale
