/*
 * Keeps stackable goods as a vector sorted for display, and answers the questions screens ask
 * about it. Changes of a count end in setItemNum, which keeps the entries in the order passed at
 * construction and removes an entry whose count drops to zero. The derived bags add queries that
 * combine these counts with the config tables.
 */
#include "data/bags/GoodsBag.h"

#include "data/tables/SmallTables.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/ItemConfig.h"

#include <algorithm>
#include <array>
#include <limits>

namespace korvale {
namespace {

// 2009011 is not part of the set, so a range check can't replace the list. Medals not listed here
// count as silver.
constexpr std::array goldMedals{2009006, 2009007, 2009008, 2009009, 2009010, 2009012};
constexpr std::size_t fullSet = 6;
constexpr double silverSetBonus = 1000, goldSetBonus = 2000;  // for each attribute

std::int32_t sortPosition(std::int32_t id) {
    // Items sort by their table position, ad chips by their own id, and unknown goods go last.
    if (const ItemConfigInfo* item = ItemConfig::instance().getItemConfig(id)) return item->sortId;
    return AdCardConfig::instance().getAdChip(id) ? id : std::numeric_limits<std::int32_t>::max();
}

auto chipKey(const GoodsInfo& chip) {
    // Stands in for a missing config, so that unknown chips still get a key.
    static const ChipConfigInfo unknown;
    const ChipConfigInfo* config = ChipConfig::instance().getChipConfig(chip.srcID);
    return ChipConfig::sortKey(config ? *config : unknown, chip.num);
}

bool byId(const GoodsInfo& a, const GoodsInfo& b) {
    return a.srcID < b.srcID;
}

}  // namespace

bool byItemOrder(const GoodsInfo& a, const GoodsInfo& b) {
    return sortPosition(a.srcID) < sortPosition(b.srcID);
}

bool byChipOrder(const GoodsInfo& a, const GoodsInfo& b) {
    return chipKey(a) < chipKey(b);
}

const GoodsInfo* GoodsBag::getItem(std::int32_t id) const {
    const auto at = std::ranges::find(goods_, id, &GoodsInfo::srcID);
    return at == goods_.end() ? nullptr : &*at;
}

std::uint32_t GoodsBag::getItemNum(std::int32_t id) const {
    const GoodsInfo* item = getItem(id);
    return item ? item->num : 0;
}

void GoodsBag::setItemNum(std::int32_t id, std::uint32_t count) {
    const auto at = std::ranges::find(goods_, id, &GoodsInfo::srcID);
    if (count == 0) {
        if (at != goods_.end()) goods_.erase(at);
        return;
    }
    if (at == goods_.end()) {
        const GoodsInfo item(id, count);
        // upper_bound puts the new entry behind those of equal rank.
        goods_.insert(std::ranges::upper_bound(goods_, item, order_), item);
    } else {
        at->num = count;
        std::ranges::stable_sort(goods_, order_);  // pieces are also sorted by their count
    }
}

void GoodsBag::delPropByID(std::int32_t id, std::uint32_t count) {
    const std::uint32_t held = getItemNum(id);
    // Removing 5 of 3 leaves 0 instead of wrapping around, and the entry disappears.
    setItemNum(id, held - std::min(held, count));
}

PropBag::PropBag() : GoodsBag(byId) {}

const GoodsInfo* PlayerChipBag::getChipByPlayer(std::int32_t playerId) const {
    const ChipConfigInfo* chip = ChipConfig::instance().getChipByPlayer(playerId);
    return chip ? getItem(chip->srcID) : nullptr;
}

const GoodsInfo* PlayerChipBag::getBestCompoundChip() const {
    const auto fraction = [](const GoodsInfo& chip) {
        const ChipConfigInfo* config = ChipConfig::instance().getChipConfig(chip.srcID);
        // 15 pieces of 20 give 0.75. The check of compoundCount also prevents a division by zero.
        return config && config->compoundCount > 0 ? double(chip.num) / config->compoundCount : 0.0;
    };
    const auto best = std::ranges::max_element(items(), {}, fraction);
    // The test for the end comes first, since an empty bag has nothing to dereference.
    return best == items().end() || fraction(*best) == 0 ? nullptr : &*best;
}

std::vector<GoodsInfo> MedalBag::getMedals(Kind kind) const {
    std::vector<GoodsInfo> medals = items();
    if (kind != Kind::All)
        std::erase_if(medals, [kind](const GoodsInfo& medal) {
            // The ids in goldMedals are distinct, so the count is 0 or 1 and compares with the
            // bool: for Silver, a gold medal gives 1 != 0 and is erased.
            return std::ranges::count(goldMedals, medal.srcID) != (kind == Kind::Gold);
        });
    return medals;
}

PlayerProperty MedalBag::property() const {
    PlayerProperty sum;
    for (const GoodsInfo& medal : items())
        if (const MedalVo* config = MedalConfig::instance().getMedal(medal.srcID))
            for (const Attr a : allAttributes) sum[a] += double(config->attributes[a]) * medal.num;
    // Copies share one entry, so the size counts different medals, while the sum above counts each
    // copy.
    if (getMedals(Kind::Gold).size() == fullSet) sum += goldSetBonus;
    if (getMedals(Kind::Silver).size() == fullSet) sum += silverSetBonus;
    return sum;
}

}  // namespace korvale
