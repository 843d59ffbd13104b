#pragma once

#include "data/Goods.h"
#include "data/tables/goods/EquipStrengthenConfig.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace korvale {

struct AdCardItemInfo;
class GearPiece;
struct PlayerConfigInfo;
struct PlayerEquipInfo;
struct PlayerInfo;

// A text or icon in the upper right corner of a cell.
enum class CellMark { None, New, Must, InUse, Ready, Taken };

// The content of a cell. The functions below create one for each kind of goods; screens adapt it:
//
//     CellLook look = awardLook(goods);
//     look.mark = CellMark::Taken;
//     cell.show(look);
struct CellLook {
    std::int32_t icon = 0;  // id of the goods; 0: an empty cell
    std::string name{};
    std::optional<std::int32_t> level{};
    std::uint32_t count = 1;  // shown from 2 on
    std::int32_t pos = 0;     // a player's position, FormationLayout::CF to GK
    std::int32_t famous = 0;  // the player's star title
    std::optional<std::int32_t> stars{};
    std::int32_t evolve = 0;
    std::optional<double> vitality{};  // 0 to 1
    ExclusiveKind exclusive = ExclusiveKind::None;
    CellMark mark = CellMark::None;
    bool owned = true;  // false: dimmed, because the user doesn't have it yet
};

// For rewards and costs: items, players and player pieces.
CellLook awardLook(const GoodsInfo& goods);
CellLook levelledAwardLook(const GoodsInfo& goods);  // with the level of players and equipment
CellLook plainAwardLook(const GoodsInfo& goods);     // without texts
CellLook playerLook(const PlayerConfigInfo& player);

// For goods that a user owns.
CellLook playerLook(const PlayerInfo& player);     // for line-ups, with stars; the caller sets `vitality` if needed
CellLook bagPlayerLook(const PlayerInfo& player);  // for lists, also of training cards
CellLook gearLook(const PlayerEquipInfo& equip);
CellLook gearLook(const AdCardItemInfo& card);
CellLook gearLook(const GearPiece& piece);
CellLook itemLook(const GoodsInfo& item);  // marks the kit in use

// Shortens a name: "弗拉基米.." if the name has more than `maxLength` characters.
std::string cutName(std::string_view name, std::size_t maxLength);
std::string countText(std::uint32_t count);  // "x3", "x12.3万", or nothing for 1
ExclusiveKind exclusiveKind(std::int32_t equipId);

}  // namespace korvale
