/*
 * Turns goods, players and gear from the data tables into the look of a cell. Looks of awards and
 * items start from the goods id, and withFootballer() adds position and title where that id leads
 * to a player. The player looks build on each other, from the configuration over the bag to the
 * full look, and each step adds or replaces fields. Fields that a function doesn't set keep their
 * defaults.
 */
#include "ui/cells/CellLook.h"

#include "data/squad/Outfits.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/EquipConfig.h"
#include "data/tables/goods/ItemConfig.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/user/UserData.h"
#include "runtime/base/Utf8.h"
#include "ui/util/NumberUtil.h"

#include <algorithm>

namespace korvale {
namespace {

constexpr std::size_t maxNameLength = 5;

// Returns the player for the id of a player or of a player piece.
const PlayerConfigInfo* footballer(std::int32_t id) {
    // A piece leads to its player by `playerID`; other ids are looked up directly. The result is
    // null for goods that are neither.
    const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(id);
    return PlayerConfig::instance().getPlayerConfig(chip ? chip->playerID : id);
}

// Adds the position and the star title of the player to the look of a player or of his pieces.
CellLook withFootballer(CellLook look) {
    if (const PlayerConfigInfo* player = footballer(look.icon)) {
        look.pos = player->pos;
        look.famous = player->famous;
    }
    return look;
}

// Names of player pieces end in "碎片".
std::string awardName(std::int32_t id) {
    if (const PlayerConfigInfo* player = footballer(id); player && PropConfigUtil::isChip(id))
        return cutName(player->name, maxNameLength) + "碎片";
    const std::string name = PropConfigUtil::getName(id);
    // Goods that getAdChip() finds keep their full name.
    return AdCardConfig::instance().getAdChip(id) ? name : cutName(name, maxNameLength);
}

}  // namespace

CellLook awardLook(const GoodsInfo& goods) {
    CellLook look = withFootballer({.icon = goods.srcID,
                                    .name = awardName(goods.srcID),
                                    .count = goods.num,
                                    .exclusive = exclusiveKind(goods.srcID)});
    if (goods.must) look.mark = CellMark::Must, look.count = 1;  // guaranteed rewards show the mark instead of a count
    return look;
}

CellLook levelledAwardLook(const GoodsInfo& goods) {
    CellLook look = awardLook(goods);
    // The level of equipment follows from its id, that of players comes with the goods; other
    // goods keep the default.
    if (PropConfigUtil::isEquip(goods.srcID))
        look.level = PropConfigUtil::getEquipLevel(goods.srcID);
    else if (PropConfigUtil::isPlayer(goods.srcID))
        look.level = goods.level;
    return look;
}

CellLook plainAwardLook(const GoodsInfo& goods) {
    return {.icon = goods.srcID, .count = goods.num, .exclusive = exclusiveKind(goods.srcID)};
}

CellLook playerLook(const PlayerConfigInfo& player) {
    return {.icon = player.configId,
            .name = cutName(player.name, maxNameLength),
            .pos = player.pos,
            .famous = player.famous};
}

CellLook playerLook(const PlayerInfo& player) {
    CellLook look = bagPlayerLook(player);
    // One letter more than bagPlayerLook() allows: a name of six stays whole here but is cut to
    // four there.
    look.name = cutName(player.config.name, maxNameLength + 1);
    look.stars = player.star;
    // Set for every player, whereas bagPlayerLook() leaves the level out if isExpCard() holds.
    look.level = player.lv();
    return look;
}

CellLook bagPlayerLook(const PlayerInfo& player) {
    CellLook look = playerLook(player.config);
    look.evolve = player.evolve;
    if (!player.isExpCard()) look.level = player.lv();
    return look;
}

CellLook gearLook(const PlayerEquipInfo& equip) {
    return {
        .icon = equip.srcID, .name = equip.config.name, .level = equip.level, .exclusive = exclusiveKind(equip.srcID)};
}

CellLook gearLook(const AdCardItemInfo& card) {
    return {.icon = card.srcID, .name = card.config.name, .level = card.level};
}

CellLook gearLook(const GearPiece& piece) {
    // A piece without equipment has to hold a card.
    return piece.equip() ? gearLook(*piece.equip()) : gearLook(*piece.card());
}

CellLook itemLook(const GoodsInfo& item) {
    const ItemConfigInfo* config = ItemConfig::instance().getItemConfig(item.srcID);
    const bool worn = config && config->itemSonType() && item.srcID == UserData::instance().userInfo.currentSkinId;
    return withFootballer({.icon = item.srcID,
                           .name = PropConfigUtil::getName(item.srcID),
                           .count = item.num,
                           .exclusive = exclusiveKind(item.srcID),
                           .mark = worn ? CellMark::InUse : CellMark::None});
}

std::string cutName(std::string_view name, std::size_t maxLength) {
    constexpr std::size_t kept = 4;
    // Lengths count characters, not bytes. With a limit of 5, five characters stay whole and six
    // become four plus "..". A limit below 4 acts as 4, since cutting keeps four anyway.
    return rt::utf8::length(name) > std::max(maxLength, kept) ? rt::utf8::cut(name, kept) + ".." : std::string(name);
}

std::string countText(std::uint32_t count) {
    // Counts of 0 and 1 give no text; 99999 gives "x99999", and from 100000 on formatWan() writes
    // the number.
    if (count < 2) return "";
    return "x" + (count < 100'000 ? std::to_string(count) : NumberUtil::formatWan(count));
}

ExclusiveKind exclusiveKind(std::int32_t equipId) {
    const EquipConfigInfo* equip = EquipConfig::instance().getConfig(equipId);
    if (!equip) return ExclusiveKind::None;
    // The order decides: equipment tied to both a player and a club counts as Player. Ids that
    // aren't equipment have already returned None, so callers may pass the id of other goods too.
    for (const ExclusiveKind kind : {ExclusiveKind::Player, ExclusiveKind::Club, ExclusiveKind::Place})
        if (equip->exclusiveId(kind) != 0) return kind;
    return ExclusiveKind::None;
}

}  // namespace korvale
