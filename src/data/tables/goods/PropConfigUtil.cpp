/*
 * Resolves a goods id of unknown kind by asking the config singletons one after another until one
 * of them has a row. The functions keep no state of their own, so their answers depend on the
 * tables having been loaded before. For names, icons and quality a chip is treated as the player
 * it belongs to, through playerOfChip. The order of the tests decides the result when an id is in
 * several tables.
 */
#include "data/tables/goods/PropConfigUtil.h"

#include "data/Entries.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/EquipConfig.h"
#include "data/tables/goods/ItemConfig.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/base/Numbers.h"

namespace korvale::PropConfigUtil {
namespace {

const PlayerConfigInfo* player(std::int32_t id) {
    return PlayerConfig::instance().getPlayerConfig(id);
}

// Null if the chip is unknown, but also if its playerID has no player row; the callers then go on
// to their next test or default.
const PlayerConfigInfo* playerOfChip(std::int32_t id) {
    const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(id);
    return chip ? player(chip->playerID) : nullptr;
}

}  // namespace

std::string getIconUrl(std::int32_t id) {
    if (const auto* item = ItemConfig::instance().getItemConfig(id)) return item->iconUrl();
    if (const auto* equip = EquipConfig::instance().getConfig(id)) return equip->iconUrl();
    if (const auto* recruit = playerOfChip(id)) return recruit->iconUrl();
    if (const auto* footballer = player(id)) return footballer->iconUrl();
    if (const auto* npc = NpcPlayerConfig::instance().getNpcPlayer(id)) return npc->iconUrl();
    if (const auto* chip = AdCardConfig::instance().getAdChip(id)) return chip->iconUrl();
    if (const auto* card = AdCardConfig::instance().getAdCard(id)) return card->iconUrl();
    throw BadEntry(fmt::format("没找到相关图片  _srcID:{}", id));
}

std::string getName(std::int32_t id) {
    if (const auto* item = ItemConfig::instance().getItemConfig(id)) return item->name;
    if (const auto* equip = EquipConfig::instance().getConfig(id)) return equip->name;
    if (const auto* recruit = playerOfChip(id)) return recruit->name + "碎片";
    if (const auto* footballer = player(id)) return footballer->name;
    if (const auto* card = AdCardConfig::instance().getAdCard(id)) return card->name;
    if (const auto* chip = AdCardConfig::instance().getAdChip(id)) return chip->name;
    return std::to_string(id);
}

std::vector<std::string> getNames(std::span<const std::int32_t> ids) {
    std::vector<std::string> names;
    // Names keep the order of the ids, and repeated ids give repeated names, so both lists can be
    // read by the same index.
    for (const std::int32_t id : ids) names.push_back(getName(id));
    return names;
}

std::int32_t getQuality(std::int32_t id) {
    const PlayerConfigInfo* footballer = player(id);
    if (!footballer) footballer = playerOfChip(id);
    return footballer ? footballer->quality : 0;
}

std::string getQualityName(std::int32_t id) {
    constexpr std::array names{"-", "D", "C", "B", "A", "S", "SS", "SSS"};
    // A negative quality turns into a huge unsigned number here, so the one comparison below
    // catches it along with values above 7. Quality 4 gives "A"; 0 and 8 both give "-".
    const auto quality = std::size_t(getQuality(id));
    return quality < names.size() ? names[quality] : "-";
}

bool isPlayer(std::int32_t id) {
    return player(id) != nullptr;
}
bool isChip(std::int32_t id) {
    return ChipConfig::instance().getChipConfig(id) != nullptr;
}
bool isEquip(std::int32_t id) {
    return EquipConfig::instance().getConfig(id) != nullptr;
}

std::int32_t getEquipLevel(std::int32_t id) {
    const EquipConfigInfo* equip = EquipConfig::instance().getConfig(id);
    // The level is stored as text. Text that yields no number counts as 0, the same result as for
    // an id that isn't gear.
    return equip ? rt::parseIntPrefix(equip->level).value_or(0) : 0;
}

std::int32_t getSellPrice(std::int32_t id) {
    if (const auto* item = ItemConfig::instance().getItemConfig(id)) return item->price;
    if (const auto* equip = EquipConfig::instance().getConfig(id)) return equip->sellPrice;
    // Chips share one constant price, so it's enough that the chip exists; unlike its name, its
    // price doesn't need a player row.
    if (isChip(id)) return ChipConfigInfo::sellPrice;
    const PlayerConfigInfo* footballer = player(id);
    return footballer ? footballer->sellPrice : 0;
}

}  // namespace korvale::PropConfigUtil
