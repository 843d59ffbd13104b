/*
 * Turns spare players, free gear, items and pieces into entries of one type, so that the bag
 * screen can list, describe and price them alike. An entry has its goods and at most one of
 * player, equip and card; the methods ask these first and fall back to the tables for the id in
 * goods. bagEntries() also sets the order, and commonSelection() works with positions in exactly
 * that list.
 */
#include "modules/bag/BagEntry.h"

#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/user/UserData.h"
#include "runtime/base/Contains.h"
#include "ui/tips/ItemTips.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <tuple>

namespace korvale {
namespace {

std::vector<BagEntry> sparePlayers() {
    FormationData& squad = FormationData::instance();
    std::vector<PlayerPtr> players = squad.expCards();
    std::ranges::copy(squad.sparePlayers(), std::back_inserter(players));
    // Sorts ascending by quality, then level, then famous, so the least valuable players come
    // first. Experience cards stand before other players only if all three are equal.
    std::ranges::stable_sort(players, {}, [](const PlayerPtr& player) {
        return std::tuple(player->config.quality, player->lv(), player->config.famous);
    });
    std::vector<BagEntry> entries;
    for (const PlayerPtr& player : players) entries.push_back({player->id, *player, player});
    return entries;
}

// Sorts complete sets of pieces first.
auto chipRank(const GoodsInfo& chip) {
    const ChipConfigInfo* config = ChipConfig::instance().getChipConfig(chip.srcID);
    // Pieces without a config need 0 and so count as complete. bagEntries() sorts in descending
    // order: 30 of 30 gives (true, 30, 30) and comes before 50 of 80 with (false, 80, 50).
    const std::int32_t needed = config ? config->compoundCount : 0;
    return std::tuple(std::int32_t(chip.num) >= needed, needed, chip.num);
}

}  // namespace

CellLook BagEntry::look() const {
    return player ? bagPlayerLook(*player) : equip ? gearLook(*equip) : card ? gearLook(*card) : itemLook(goods);
}

std::string BagEntry::name() const {
    return PropConfigUtil::getName(goods.srcID);
}

std::string BagEntry::qualityName() const {
    // Both conditions must hold; otherwise the player has the name from the table, like an item.
    if (player && player->evolve >= 2 && player->star >= 5) return "SS";
    if (equip) return equip->config.qualityName();
    if (card) return card->config.qualityLetter();
    return PropConfigUtil::getQualityName(goods.srcID);
}

std::string BagEntry::describe() const {
    // Gear, cards and normal players have no text. Experience cards are described like items.
    return equip || card || (player && !player->isExpCard()) ? "" : ItemTips::about(goods.srcID);
}

std::vector<AttributeGrowth> BagEntry::growth() const {
    if (equip) return equip->config.getGrowth(equip->level, equip->refineLevel);
    return card ? card->config.getGrowth(card->level, card->refineLevel) : std::vector<AttributeGrowth>();
}

std::string BagEntry::heldText() const {
    if (player) return player->isExpCard() ? "" : fmt::format("等级 {}", player->lv());
    return equip || card ? fmt::format("等级 {}", goods.level) : fmt::format("拥有 {}", goods.num);
}

std::int32_t BagEntry::quality() const {
    if (player) return player->config.quality;
    if (equip) return equip->config.quality;
    return card ? card->config.quality : PropConfigUtil::getQuality(goods.srcID);
}

std::int32_t BagEntry::price() const {
    // The price of a single unit. Whoever sells a stack has to multiply it by the count.
    return PropConfigUtil::getSellPrice(goods.srcID);
}

bool BagEntry::isUpgraded() const {
    // A player at level 1 with no star, stage or evolve counts as new. Experience cards never
    // count as upgraded, whatever their level.
    if (player)
        return !player->isExpCard() &&
               (player->lv() > 1 || player->star > 0 || player->stage > 0 || player->evolve > 0);
    // The cast gives both branches the same pointer type. The result is null for items and pieces,
    // which is why gear is checked below.
    const GearInfo* gear = equip ? static_cast<const GearInfo*>(equip.get()) : card.get();
    return gear && (gear->level > 1 || gear->refineLevel > 0);
}

std::vector<BagEntry> bagEntries(BagKind kind) {
    const BagData& bags = BagData::instance();
    std::vector<BagEntry> entries;
    switch (kind) {
        case BagKind::Player:
            return sparePlayers();
        case BagKind::Equip:
            for (const auto& equip : bags.playerEquipBag.getFree()) entries.push_back({equip->id, *equip, {}, equip});
            for (const auto& card : bags.adCardBag.getFree()) entries.push_back({card->id, *card, {}, {}, card});
            return entries;
        case BagKind::Item:
            for (const GoodsInfo& item : bags.itemBag.items()) entries.push_back({item.id, item});
            return entries;
        case BagKind::Chip:
            for (const GoodsInfo& chip : bags.playerChipBag.items()) entries.push_back({chip.id, chip});
            // Entries of equal rank keep the order they have in the bag.
            std::ranges::stable_sort(entries, std::greater{}, [](const BagEntry& e) { return chipRank(e.goods); });
            return entries;
    }
    // Reached only if kind is none of the listed values, which gives an empty list.
    return entries;
}

std::vector<int> commonSelection(const std::vector<BagEntry>& entries, const std::vector<int>& selected, bool common) {
    std::vector<int> chosen;
    for (int i = 0; i < int(entries.size()); ++i) {
        const bool isRare = entries[std::size_t(i)].quality() >= BagEntry::rare;
        // Rare entries are only kept, never added, while common ones follow the switch alone. With
        // a common entry 0, rare entries 1 and 2 and a selection of 1, switching on gives 0 and 1,
        // switching off gives 1.
        if (isRare ? rt::contains(selected, i) : common) chosen.push_back(i);
    }
    return chosen;
}

}  // namespace korvale
