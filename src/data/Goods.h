#pragma once

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The letter of a grade: "D" to "S" for qualities 1 to 5, else empty.
const char* gradeLetter(std::int32_t quality);

// The qualities by whose colour players and goods are spoken of. From 6 on they are experience cards.
namespace quality {
inline constexpr std::int32_t blue = 3, purple = 4, golden = 5, firstCard = 6;
}

// The kinds of goods, by the numbers that tables and messages write.
enum class GoodsKind { Item, Equip, Base, PlayerChip, Player, AdChip, AdCard, Cup, Medal };

// Currencies and account values are goods too, under these ids.
namespace goods {
inline constexpr std::int32_t Diamonds = 9000001;
inline constexpr std::int32_t Euro = 9000002;
inline constexpr std::int32_t Energy = 9000003;
inline constexpr std::int32_t ScoutScore = 9000004;
inline constexpr std::int32_t LadderScore = 9000005;
inline constexpr std::int32_t UserExp = 9000006;
inline constexpr std::int32_t VipExp = 9000007;
inline constexpr std::int32_t TaskScore = 9000008;
inline constexpr std::int32_t Stamina = 9000013;
inline constexpr std::int32_t UnionContribution = 9000014;
inline constexpr std::int32_t MonthCard = 9000015;
inline constexpr std::int32_t ContractGold = 9000016;
inline constexpr std::int32_t TransferGold = 9000017;

inline constexpr std::int32_t StarCard = 2000057;   // raises a player's star
inline constexpr std::int32_t StageCard = 2000058;  // raises a player's stage
}  // namespace goods

// An amount of some goods: what is held, given or asked for.
struct GoodsInfo {
    GoodsInfo() = default;
    explicit GoodsInfo(std::int32_t srcID, std::uint32_t num = 1, std::int32_t level = 1)
        : id(std::to_string(srcID)), srcID(srcID), num(num), level(level) {}
    explicit GoodsInfo(const nlohmann::json& entry);  // an entry of a table's goods list

    std::string id;          // the key in a bag: the server's unique id, or srcID as text for what can be stacked
    std::int32_t srcID = 0;  // the id by which the tables know the goods
    std::uint32_t num = 1;
    std::int32_t level = 1;
    bool must = false;  // in award lists: always given
};

// The goods that a message lists as JSON. What is none of that gives none and is logged.
std::vector<GoodsInfo> readGoods(const std::string& list);

// An entry of a cost or award list as a table writes it.
struct ConfigPropVo {
    std::int32_t id = 0, count = 0, level = 0, itemType = 0;

    GoodsInfo toGoods() const { return GoodsInfo(id, static_cast<std::uint32_t>(count), level > 0 ? level : 1); }

    static void fields(auto field) {
        field("id", &ConfigPropVo::id);
        field("count", &ConfigPropVo::count);
        field("level", &ConfigPropVo::level);
        field("itemType", &ConfigPropVo::itemType);
    }
};
using ConsumeVo = ConfigPropVo;

}  // namespace korvale
