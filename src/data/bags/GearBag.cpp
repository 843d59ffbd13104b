/*
 * Selects the gear that no player wears and orders it for display, working on a copy of the
 * pointers so that the bag keeps its order by rank.
 */
#include "data/bags/GearBag.h"

#include "data/squad/FormationData.h"

namespace korvale {

template <class Gear>
std::vector<std::shared_ptr<Gear>> GearBag<Gear>::getFree() const {
    std::vector<GearPtr> free = gear_;
    // The worn ids are fetched once, in the capture, not for each piece.
    std::erase_if(
        free, [worn = FormationData::instance().wornGear()](const GearPtr& gear) { return worn.contains(gear->id); });
    // The stable sort leaves pieces of equal cost in rank order.
    std::ranges::stable_sort(free, std::greater{}, &Gear::cost);
    return free;
}

std::vector<PlayerEquipBag::GearPtr> PlayerEquipBag::getFreeEquipsForPlayer(std::int32_t pos,
                                                                            const PlayerInfo* player) const {
    std::vector<GearPtr> free = getFree();
    std::erase_if(free, [pos](const GearPtr& gear) { return gear->config.pos != pos; });
    // Without a player, the order by cost from `getFree` remains; with one, it decides between
    // pieces of equal power.
    if (player)
        std::ranges::stable_sort(free, std::greater{}, [&](const GearPtr& gear) {
            return gear->config.getPower(player->config, gear->level, gear->refineLevel);
        });
    return free;
}

// `getFree` is defined in this source file, so it must be instantiated here for both kinds of
// gear, or other files couldn't link to it.
template class GearBag<PlayerEquipInfo>;
template class GearBag<AdCardItemInfo>;

}  // namespace korvale
