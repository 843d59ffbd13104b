#pragma once

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace korvale {

// The grade letter of a quality: "D" to "S" for 1 to 5, else empty.
const char* gradeLetter(std::int32_t quality);

// Qualities, named after their colours. In tables, 6 and above are experience cards; on screens, 6 is the red of
// evolved players.
namespace quality {
inline constexpr std::int32_t blue = 3, purple = 4, golden = 5, firstCard = 6, evolved = 6;

constexpr std::int32_t shown(std::int32_t quality, std::int32_t evolve) {
    return evolve > 0 ? evolved : quality;
}
}  // namespace quality

// The kinds of goods, numbered as in tables and messages.
enum class GoodsKind { Item, Equip, Base, PlayerChip, Player, AdChip, AdCard, Cup, Medal };

// Ids of the goods that the code refers to. Currencies and account values are goods, too.
namespace goods {
inline constexpr std::int32_t SmallExpCard = 6001;  // gives experience to a player
inline constexpr std::int32_t TinyExpCard = 6010;
inline constexpr std::int32_t MediumExpCard = 7001;
inline constexpr std::int32_t LargeExpCard = 8001;
inline constexpr std::int32_t SuperExpCard = 9001;

inline constexpr std::int32_t LargeEnergyDrink = 2000001;
inline constexpr std::int32_t EnergyDrink = 2000002;
inline constexpr std::int32_t LargeStaminaGel = 2000003;
inline constexpr std::int32_t StaminaGel = 2000004;
inline constexpr std::int32_t NormalScoutCard = 2000006;  // each pays for one kind of scout
inline constexpr std::int32_t SeniorScoutCard = 2000007;
inline constexpr std::int32_t SuperScoutCard = 2000008;
inline constexpr std::int32_t RichScoutCard = 2000009;
inline constexpr std::int32_t EuroPurse = 2000011;
inline constexpr std::int32_t EuroChest = 2000013;
inline constexpr std::int32_t BronzeEquipBox = 2000014;  // contains a piece of equipment
inline constexpr std::int32_t GoldenEquipBox = 2000015;
inline constexpr std::int32_t LockedEquipBox = 2000016;
inline constexpr std::int32_t ChestKey = 2000017;
inline constexpr std::int32_t UniversalChip = 2000054;  // replaces a piece of any player's card
inline constexpr std::int32_t StarCard = 2000057;       // raises a player's star
inline constexpr std::int32_t StageCard = 2000058;      // raises a player's stage
inline constexpr std::int32_t LadderDareTicket = 2000059;
inline constexpr std::int32_t FormationPlan = 2000061;
inline constexpr std::int32_t TrainingBook = 2000073;
inline constexpr std::int32_t TacticsBook = 2000077;
inline constexpr std::int32_t JourneyTicket = 2000081;  // pays for the first matches of the journey
inline constexpr std::int32_t EquipScrap = 2000093;     // refines equipment
inline constexpr std::int32_t SilverSeal = 2000094;     // the seals refine endorsement cards, each of one grade
inline constexpr std::int32_t GoldenSeal = 2000095;
inline constexpr std::int32_t SponsorsPay = 2003001;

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
constexpr bool isCurrency(std::int32_t id) {
    return id / 1000 == Diamonds / 1000;
}
}  // namespace goods

// A quantity of one kind of goods: held, granted or required.
struct GoodsInfo {
    GoodsInfo() = default;
    explicit GoodsInfo(std::int32_t srcID, std::uint32_t num = 1, std::int32_t level = 1)
        : id(std::to_string(srcID)), srcID(srcID), num(num), level(level) {}
    explicit GoodsInfo(const nlohmann::json& entry);  // from an entry of a goods list in a table

    std::string id;          // the key in a bag: the server's unique id, or srcID as text for stackable goods
    std::int32_t srcID = 0;  // the id in the tables
    std::uint32_t num = 1;
    std::int32_t level = 1;
    bool must = false;  // in award lists: guaranteed
};

// Merges two lists: each kind once, in the order of its first appearance.
std::vector<GoodsInfo> mergeGoods(std::vector<GoodsInfo> all, std::span<const GoodsInfo> more);

// Reads a JSON list of goods from a message. Invalid lists and entries are logged and skipped.
std::vector<GoodsInfo> readGoods(const std::string& list);

// An entry of a cost or award list in a table.
struct ConfigPropVo {
    std::int32_t id = 0, count = 0, level = 0, itemType = 0;

    GoodsInfo toGoods() const { return GoodsInfo(id, std::uint32_t(count), level > 0 ? level : 1); }

    static void fields(auto field) {
        field("id", &ConfigPropVo::id);
        field("count", &ConfigPropVo::count);
        field("level", &ConfigPropVo::level);
        field("itemType", &ConfigPropVo::itemType);
    }
};
using ConsumeVo = ConfigPropVo;

}  // namespace korvale
