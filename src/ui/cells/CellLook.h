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

// A word or sign on a cell's upper right corner.
enum class CellMark { None, New, Must, InUse, Ready, Taken };

// The look of a cell. Every kind of thing has a function below that fills one; screens change what they want otherwise:
//
//     CellLook look = awardLook(goods);
//     look.mark = CellMark::Taken;
//     cell.show(look);
struct CellLook {
    std::int32_t icon = 0;  // the thing's id; 0: an empty cell
    std::string name{};
    std::optional<std::int32_t> level{};
    std::uint32_t count = 1;  // seen from 2 on
    std::int32_t pos = 0;     // a player's position, FormationLayout::CF to GK
    std::int32_t famous = 0;  // his star title
    std::optional<std::int32_t> stars{};
    std::int32_t evolve = 0;
    std::optional<double> vitality{};  // 0 to 1
    ExclusiveKind exclusive = ExclusiveKind::None;
    CellMark mark = CellMark::None;
    bool owned = true;  // what the player doesn't have yet lies in the dark
};

// The look of goods that are given or asked for: things, players and their chips alike.
CellLook awardLook(const GoodsInfo& goods);
CellLook levelledAwardLook(const GoodsInfo& goods);  // with the level of players and equipment
CellLook plainAwardLook(const GoodsInfo& goods);     // without words
CellLook playerLook(const PlayerConfigInfo& player);

// The looks of what somebody owns.
CellLook playerLook(const PlayerInfo& player);     // in a line-up, with stars; `vitality` where it counts
CellLook bagPlayerLook(const PlayerInfo& player);  // among others, training cards too
CellLook gearLook(const PlayerEquipInfo& equip);
CellLook gearLook(const AdCardItemInfo& card);
CellLook gearLook(const GearPiece& piece);
CellLook itemLook(const GoodsInfo& item);  // with the mark of the kit that is worn

// The texts of a look, and their rules.
std::string cutName(std::string_view name, std::size_t longest);  // "弗拉基米.." when it has more letters
std::string countText(std::uint32_t count);                       // "x3", "x12.3万", nothing for one
ExclusiveKind exclusiveKind(std::int32_t equipId);

}  // namespace korvale
