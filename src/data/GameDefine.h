#pragma once

#include "data/Goods.h"

#include <array>
#include <cstdint>
#include <string_view>

// Ids and names used by the whole game. See also data/Attributes.h, data/Goods.h and
// data/tables/squad/FormationLayout.h.
namespace korvale::GameDefine {

// Position codes of formations and tactics, by number.
inline constexpr std::array<const char*, 21> POS_NAME{"LWB", "CFC", "RWB", "CFL", "CFR", "LM",  "RM",
                                                      "AMC", "DML", "DMR", "CML", "CMR", "LBB", "RBB",
                                                      "CBL", "CBR", "CBC", "LBF", "RBF", "GK",  "CMC"};

// The fame titles of players, and the universal card that replaces a player of each title.
inline constexpr std::array<const char*, 5> PLAYER_FAMOUS_CH{"", "明星", "巨星", "大师", "宗师"};
inline constexpr std::array<std::int32_t, 5> PLAYER_UNIFY_CARDS{9010, 9020, 9030, 9040, 9050};

// The equipment slots of a player, in the order of the screens.
enum EquipPos { EQUIP_POS_Gloves = 1, EQUIP_POS_Clothes, EQUIP_POS_Kneepad, EQUIP_POS_Shoes };
inline constexpr std::array PlayerEquipPos{EQUIP_POS_Gloves, EQUIP_POS_Clothes, EQUIP_POS_Kneepad, EQUIP_POS_Shoes};

// The battlefields of a club fight.
enum UnionFight { UNION_FIGHT_MASTER, UNION_FIGHT_HUGE, UNION_FIGHT_STAR, UNION_FIGHT_SUBSTITUTES };
inline constexpr std::array<const char*, 4> UNION_FIGHT_STRING{"大师赛", "巨星赛", "明星赛", "替补席"};

// Returns the function that a task's button opens, by the task's parentType; empty if it opens none.
std::string_view taskFunction(std::int32_t parentType);

// Returns the name of a currency or account value, "钻石"; empty for other ids.
std::string_view currencyName(std::int32_t id);

}  // namespace korvale::GameDefine
