#pragma once

#include "data/Goods.h"

#include <array>
#include <cstdint>
#include <string_view>

// Ids and names that the whole game shares. Attributes stand in data/Attributes.h, goods and their kinds in
// data/Goods.h, places of line-ups in data/tables/squad/FormationLayout.h.
namespace korvale::GameDefine {

// Codes of the places that formations and tactics name, by number.
inline constexpr std::array<const char*, 21> POS_NAME{"LWB", "CFC", "RWB", "CFL", "CFR", "LM",  "RM",
                                                      "AMC", "DML", "DMR", "CML", "CMR", "LBB", "RBB",
                                                      "CBL", "CBR", "CBC", "LBF", "RBF", "GK",  "CMC"};

// The names of the star titles, and the universal card that stands for a player of each.
inline constexpr std::array<const char*, 5> PLAYER_FAMOUS_CH{"", "明星", "巨星", "大师", "宗师"};
inline constexpr std::array<std::int32_t, 5> PLAYER_UNIFY_CARDS{9010, 9020, 9030, 9040, 9050};

// The places where players wear equipment, in the order in which it is listed.
enum EquipPos { EQUIP_POS_Gloves = 1, EQUIP_POS_Clothes, EQUIP_POS_Kneepad, EQUIP_POS_Shoes };
inline constexpr std::array PlayerEquipPos{EQUIP_POS_Gloves, EQUIP_POS_Clothes, EQUIP_POS_Kneepad, EQUIP_POS_Shoes};

// The groups of a club fight.
enum UnionFight { UNION_FIGHT_MASTER, UNION_FIGHT_HUGE, UNION_FIGHT_STAR, UNION_FIGHT_SUBSTITUTES };
inline constexpr std::array<const char*, 4> UNION_FIGHT_STRING{"大师赛", "巨星赛", "明星赛", "替补席"};

// The function that a task's button opens, by its parentType; empty for one that leads nowhere.
std::string_view taskFunction(std::int32_t parentType);

// The name of a currency or account value, "钻石"; empty for any other id.
std::string_view currencyName(std::int32_t id);

}  // namespace korvale::GameDefine
