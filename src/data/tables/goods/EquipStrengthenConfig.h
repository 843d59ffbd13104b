#pragma once

#include "data/Attributes.h"
#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace korvale {

struct PlayerConfigInfo;

// Exclusive equipment has an extra bonus for players of one position, for players of one club, or for one player.
enum class ExclusiveKind { None, Place, Club, Player };

// Growth and upgrade costs of a piece of equipment or an endorsement card.
struct EquipStrengthenVo {
    std::int32_t id = 0;
    std::int32_t levelMax = 0;  // 0: cannot be strengthened
    double att = 0;             // growth per level
    std::int32_t strengthenBasePrice = 0, strengthenIncrPrice = 0;
    std::int32_t refineMaxLevel = 0;  // 0: cannot be refined
    double attRefine = 0;             // growth per refine level
    std::int32_t base = 0;            // value of an unrefined card
    std::int32_t refineBasePrice = 0, refineIncrPrice = 0;
    std::int32_t refineDebrisType = 0, refineBaseDebris = 0;
    double refineIncrDebris = 0;
    std::int32_t exclusivePlace = 0, exclusiveClub = 0, exclusivePlayer = 0;

    std::int32_t getRefineDebris(std::int32_t refineLevel) const;  // cost of the step to this level

    static void fields(auto field) {
        field("id", &EquipStrengthenVo::id);
        field("levelMax", &EquipStrengthenVo::levelMax);
        field("att", &EquipStrengthenVo::att);
        field("strengthenBasePrice", &EquipStrengthenVo::strengthenBasePrice);
        field("strengthenIncrPrice", &EquipStrengthenVo::strengthenIncrPrice);
        field("refineMaxLevel", &EquipStrengthenVo::refineMaxLevel);
        field("attRefine", &EquipStrengthenVo::attRefine);
        field("base", &EquipStrengthenVo::base);
        field("refineBasePrice", &EquipStrengthenVo::refineBasePrice);
        field("refineIncrPrice", &EquipStrengthenVo::refineIncrPrice);
        field("refineDebrisType", &EquipStrengthenVo::refineDebrisType);
        field("refineBaseDebris", &EquipStrengthenVo::refineBaseDebris);
        field("refineIncrDebris", &EquipStrengthenVo::refineIncrDebris);
        field("exclusivePlace", &EquipStrengthenVo::exclusivePlace);
        field("exclusiveClub", &EquipStrengthenVo::exclusiveClub);
        field("exclusivePlayer", &EquipStrengthenVo::exclusivePlayer);
    }
};

// Strengthening and refining of equipment and endorsement cards. For unknown ids, growth and costs are 0.
class EquipStrengthenConfig : public TableManager<EquipStrengthenConfig> {
public:
    using Totals = std::map<std::int32_t, std::int32_t>;  // goods id, amount

    void loadTable(const XmlElement& root);
    void loadAdCardTable(const XmlElement& root);

    const EquipStrengthenVo* getConfig(std::int32_t id) const { return rows_.find(id); }
    bool canStrengthen(std::int32_t id) const { return row(id).levelMax > 0; }
    bool canRefine(std::int32_t id) const { return row(id).refineMaxLevel > 0; }

    // Euro for the step to this level; 0 beyond the last level.
    std::int32_t getStrengthenPrice(std::int32_t id, std::int32_t level) const;
    std::int32_t getRefinePrice(std::int32_t id, std::int32_t refineLevel) const;

    double getStrengthenRatio(std::int32_t id, std::int32_t level = 1) const;
    double getRefineRatio(std::int32_t id, std::int32_t refineLevel = 0) const;
    std::int32_t getAdRefineValue(std::int32_t id, std::int32_t refineLevel = 0) const;
    std::int32_t getAdCardPower(std::int32_t id, std::int32_t level, std::int32_t refineLevel) const;

    // The exclusive bonuses of the equipment for this player, added up.
    AttrSet<double> getExclusiveBonus(const PlayerConfigInfo* player, std::int32_t id) const;
    std::int32_t getAttributeValue(std::int32_t id, double baseValue, std::int32_t level, std::int32_t refineLevel,
                                   const PlayerConfigInfo* player, Attr attribute) const;

    // Costs already spent on a piece of this level.
    void addStrengthenCosts(std::int32_t id, std::int32_t level, Totals& totals) const;
    void addRefineCosts(std::int32_t id, std::int32_t refineLevel, Totals& totals) const;
    std::vector<GoodsInfo> getSpentGoods(std::int32_t id, std::int32_t level, std::int32_t refineLevel) const;

private:
    const EquipStrengthenVo& row(std::int32_t id) const;

    Table<std::int32_t, EquipStrengthenVo> rows_;
};

// The bonus of exclusive equipment for a player, a position or a club.
struct EquipExclusiveVo {
    std::int32_t id = 0;
    std::string name;
    std::int32_t favours = 0;  // player id, position code or club id
    AttrSet<double> attributes;

    static void fields(auto field) {
        field("id", &EquipExclusiveVo::id);
        field("name", &EquipExclusiveVo::name);
        field("player", &EquipExclusiveVo::favours);
        field("place", &EquipExclusiveVo::favours);
        field("club", &EquipExclusiveVo::favours);
        field("", &EquipExclusiveVo::attributes);
    }
};

class EquipExclusiveConfig : public TableManager<EquipExclusiveConfig> {
public:
    void loadExclusivePlaces(const XmlElement& root);
    void loadExclusivePlayers(const XmlElement& root);
    void loadExclusiveClubs(const XmlElement& root);

    const Table<std::int32_t, EquipExclusiveVo>& of(ExclusiveKind kind) const;
    const EquipExclusiveVo* getExclusive(ExclusiveKind kind, std::int32_t id) const { return of(kind).find(id); }
    // The bonus if it applies to this player, else null.
    const EquipExclusiveVo* getMatching(ExclusiveKind kind, std::int32_t id, const PlayerConfigInfo& player) const;

private:
    std::array<Table<std::int32_t, EquipExclusiveVo>, 4> rows_;  // by kind
};

// The maximum levels of equipment and endorsement cards at a manager level.
struct EquipRefineLevelVo {
    std::int32_t level = 0;
    std::int32_t equipLevel = 0, equipRefineLevel = 0, adLevel = 0, adRefineLevel = 0;
    std::vector<bool> refineOpens, adRefineOpens;  // whether refining is unlocked, by quality - 1

    static void fields(auto field) {
        field("level", &EquipRefineLevelVo::level);
        field("equipLevel", &EquipRefineLevelVo::equipLevel);
        field("equipRefineLevel", &EquipRefineLevelVo::equipRefineLevel);
        field("adLevel", &EquipRefineLevelVo::adLevel);
        field("adRefineLevel", &EquipRefineLevelVo::adRefineLevel);
        field("refineOpens", &EquipRefineLevelVo::refineOpens);
        field("adRefineOpens", &EquipRefineLevelVo::adRefineOpens);
    }
};

// The maximum levels of one piece.
struct GearCaps {
    std::int32_t level = 1, refineLevel = 0;
    bool refines = false;  // whether pieces of its quality can be refined
};

class EquipRefineLevelConfig : public TableManager<EquipRefineLevelConfig> {
public:
    void loadTable(const XmlElement& root);
    const EquipRefineLevelVo* getLevelCaps(std::int32_t managerLevel) const { return rows_.find(managerLevel); }
    GearCaps getCaps(std::int32_t managerLevel, GoodsKind kind, std::int32_t quality) const;  // Equip or AdCard

private:
    Table<std::int32_t, EquipRefineLevelVo> rows_;
};

}  // namespace korvale
