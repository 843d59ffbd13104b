#pragma once

#include "data/Attributes.h"
#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Tables of a single lookup each.
namespace korvale {

// The reward of one day of the monthly sign-in.
struct SignVo {
    std::int32_t id = 0;
    std::int32_t itemType = 0, itemId = 0, itemCount = 0;
    std::int32_t vipLv = 0;        // the reward is doubled from this VIP level on; 0: never
    std::int32_t repairPrice = 0;  // diamonds for claiming a missed day

    static void fields(auto field) {
        field("id", &SignVo::id);
        field("itemType", &SignVo::itemType);
        field("itemId", &SignVo::itemId);
        field("itemCount", &SignVo::itemCount);
        field("vipLv", &SignVo::vipLv);
        field("repairPrice", &SignVo::repairPrice);
    }
};

class SignConfig : public TableManager<SignConfig> {
public:
    void init(const XmlElement& root);
    const std::vector<SignVo>& configs() const { return days_; }
    const SignVo* getSignDay(std::int32_t day) const;  // from 1

private:
    std::vector<SignVo> days_;
};

// Hints of the reward panel.
class AwardTipsConfig : public TableManager<AwardTipsConfig> {
public:
    void init(const XmlElement& root);
    // A random tip for this level, empty if there is none. Tips in `told` are repeated only if no others are left.
    std::string getRandomTip(std::int32_t managerLevel, std::span<const std::string> told = {}) const;

private:
    struct Tip {
        std::string describe;
        std::int32_t level = 0;
        static void fields(auto field) {
            field("describe", &Tip::describe);
            field("level", &Tip::level);
        }
    };
    std::vector<Tip> tips_;
};

enum class BagKind { Player, Equip, Item, Chip };
inline constexpr std::array bagGoods{GoodsKind::Player, GoodsKind::Equip, GoodsKind::Item, GoodsKind::PlayerChip};

// One step of bag expansion.
struct BagCapacityVo {
    std::int32_t time = 0;     // number of expansions bought before
    std::int32_t consume = 0;  // diamonds
    std::int32_t player = 0, equip = 0, item = 0, chip = 0;

    std::int32_t of(BagKind kind) const;

    static void fields(auto field) {
        field("time", &BagCapacityVo::time);
        field("consume", &BagCapacityVo::consume);
        field("player", &BagCapacityVo::player);
        field("equip", &BagCapacityVo::equip);
        field("item", &BagCapacityVo::item);
        field("chip", &BagCapacityVo::chip);
    }
};

class BagCapacityConfig : public TableManager<BagCapacityConfig> {
public:
    void loadTable(const XmlElement& root);
    const std::vector<BagCapacityVo>& steps() const { return steps_; }
    bool isAtMaxCapacity(std::int32_t capacity, BagKind kind) const;
    const BagCapacityVo* getNextCapacity(std::int32_t capacity, BagKind kind) const;

private:
    std::vector<BagCapacityVo> steps_;
};

// Energy, stamina and contracts recover over time up to these limits.
class AutoMaxCountConfig : public TableManager<AutoMaxCountConfig> {
public:
    static constexpr std::int64_t energyTime = 360'000, staminaTime = 900'000,
                                  contractTime = 7'200'000;  // ms per point

    void loadTable(const XmlElement& root);
    std::int32_t maxEnergy() const { return energy_; }
    std::int32_t maxStamina() const { return stamina_; }
    std::int32_t maxContract() const { return contract_; }

private:
    std::int32_t energy_ = 0, stamina_ = 0, contract_ = 0;
};

struct MedalVo {
    std::int32_t id = 0, icon = 0;
    AttrSet<std::int32_t> attributes;
    std::string name;

    static void fields(auto field) {
        field("id", &MedalVo::id);
        field("icon", &MedalVo::icon);
        field("", &MedalVo::attributes);
        field("name", &MedalVo::name);
    }
};

class MedalConfig : public TableManager<MedalConfig> {
public:
    void loadMedals(const XmlElement& root);
    const Table<std::int32_t, MedalVo>& medals() const { return medals_; }
    const MedalVo* getMedal(std::int32_t id) const { return medals_.find(id); }

private:
    Table<std::int32_t, MedalVo> medals_;
};

// A province on the map where the player of a new club selects its home.
struct ProvinceVo {
    std::int32_t id = 0;
    std::string name;
    std::int32_t number = 0, gold = 0;

    static void fields(auto field) {
        field("id", &ProvinceVo::id);
        field("name", &ProvinceVo::name);
        field("number", &ProvinceVo::number);
        field("gold", &ProvinceVo::gold);
    }
};

class ProvinceConfig : public TableManager<ProvinceConfig> {
public:
    void init(const XmlElement& root);
    const Table<std::int32_t, ProvinceVo>& map() const { return provinces_; }
    const ProvinceVo* getProvince(std::int32_t id) const { return provinces_.find(id); }

private:
    Table<std::int32_t, ProvinceVo> provinces_;
};

// A star player that a new club can sign.
struct PlayerSignVo {
    std::int32_t id = 0;
    std::string name;
    std::vector<ConsumeVo> count;  // the price

    std::int32_t price() const { return count.empty() ? 0 : count.front().count; }  // in diamonds

    static void fields(auto field) {
        field("id", &PlayerSignVo::id);
        field("name", &PlayerSignVo::name);
        field("count", &PlayerSignVo::count);
    }
};

class PlayerSignConfig : public TableManager<PlayerSignConfig> {
public:
    void init(const XmlElement& root);
    const Table<std::int32_t, PlayerSignVo>& entries() const { return players_; }
    const PlayerSignVo* getPlayerSign(std::int32_t id) const { return players_.find(id); }

private:
    Table<std::int32_t, PlayerSignVo> players_;
};

// Up to three screens where an item can be obtained.
struct PlayerWayVo {
    struct Place {
        std::string name;
        std::string functionId;
        std::int32_t clubId = 0;  // the career club to open; 0: none
    };

    std::int32_t id = 0;
    std::string module0, module1, module2;
    std::string moduleId0, moduleId1, moduleId2;

    std::vector<Place> places() const;

    static void fields(auto field) {
        field("id", &PlayerWayVo::id);
        field("module0", &PlayerWayVo::module0);
        field("moduleId0", &PlayerWayVo::moduleId0);
        field("module1", &PlayerWayVo::module1);
        field("moduleId1", &PlayerWayVo::moduleId1);
        field("module2", &PlayerWayVo::module2);
        field("moduleId2", &PlayerWayVo::moduleId2);
    }
};

class PlayerWayConfig : public TableManager<PlayerWayConfig> {
public:
    void init(const XmlElement& root);
    const Table<std::int32_t, PlayerWayVo>& map() const { return ways_; }

private:
    Table<std::int32_t, PlayerWayVo> ways_;
};

}  // namespace korvale
