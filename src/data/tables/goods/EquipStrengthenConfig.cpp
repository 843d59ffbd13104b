/*
 * Answers what levels cost and yield for equipment and endorsement cards, and which exclusive
 * bonuses and level caps apply. EquipStrengthenConfig keeps both sorts of gear in one table, and
 * its formulas read a row of zeros for unknown ids. Levels start at 1 and refine levels at 0,
 * hence the different offsets in the formulas. Results are computed in double, then limited to the
 * int range and rounded down; where that happens affects the numbers. Exclusive bonuses have one
 * table per kind, and getMatching() checks them against a player.
 */
#include "data/tables/goods/EquipStrengthenConfig.h"

#include "data/tables/reading/RowReader.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/base/Numbers.h"

#include <algorithm>

namespace korvale {
namespace {

void add(std::int32_t& total, double more) {
    total = rt::saturateToInt(total + more);
}

}  // namespace

std::int32_t EquipStrengthenVo::getRefineDebris(std::int32_t refineLevel) const {
    // The first step costs the base amount, and only the final sum is rounded: with 10 and an
    // increment of 2.5, levels 2 and 3 cost 12 and 15. Levels beyond the last cost as much as the
    // last.
    const std::int32_t steps = std::min(refineLevel, refineMaxLevel) - 1;
    return rt::saturateToInt(refineBaseDebris + steps * refineIncrDebris);
}

// Adds rows without clearing the table, because loadAdCardTable() fills the same one and clearing
// would drop its rows.
void EquipStrengthenConfig::loadTable(const XmlElement& root) {
    fillMap(rows_, &EquipStrengthenVo::id, root, "playerEquips");
}

void EquipStrengthenConfig::loadAdCardTable(const XmlElement& root) {
    fillMap(rows_, &EquipStrengthenVo::id, root, "adCards");
}

const EquipStrengthenVo& EquipStrengthenConfig::row(std::int32_t id) const {
    static const EquipStrengthenVo none;
    const EquipStrengthenVo* found = getConfig(id);
    return found ? *found : none;
}

std::int32_t EquipStrengthenConfig::getStrengthenPrice(std::int32_t id, std::int32_t level) const {
    const EquipStrengthenVo& vo = row(id);
    // The first step leads to level 2 and costs the base price: with 100 and an increment of 50,
    // level 4 costs 200. The 2.0 keeps the sum in double, so it cannot overflow before it is
    // limited.
    return vo.levelMax < level ? 0 : rt::saturateToInt(vo.strengthenBasePrice + (level - 2.0) * vo.strengthenIncrPrice);
}

std::int32_t EquipStrengthenConfig::getRefinePrice(std::int32_t id, std::int32_t refineLevel) const {
    const EquipStrengthenVo& vo = row(id);
    return vo.refineMaxLevel < refineLevel
               ? 0
               : rt::saturateToInt(vo.refineBasePrice + (refineLevel - 1.0) * vo.refineIncrPrice);
}

double EquipStrengthenConfig::getStrengthenRatio(std::int32_t id, std::int32_t level) const {
    return row(id).att * (level - 1);
}

double EquipStrengthenConfig::getRefineRatio(std::int32_t id, std::int32_t refineLevel) const {
    return row(id).attRefine * refineLevel;
}

std::int32_t EquipStrengthenConfig::getAdRefineValue(std::int32_t id, std::int32_t refineLevel) const {
    // For cards the refine growth is an amount added to the base; for equipment the same ratio is
    // multiplied with the attribute.
    return rt::saturateToInt(row(id).base + getRefineRatio(id, refineLevel));
}

std::int32_t EquipStrengthenConfig::getAdCardPower(std::int32_t id, std::int32_t level,
                                                   std::int32_t refineLevel) const {
    // The refined value is already whole here: base 100, attRefine 2.5 and refine level 3 give
    // 107, and growth of 0.1 makes 117, where 107.5 would have given 118.
    return rt::saturateToInt(getAdRefineValue(id, refineLevel) * (1 + getStrengthenRatio(id, level)));
}

AttrSet<double> EquipStrengthenConfig::getExclusiveBonus(const PlayerConfigInfo* player, std::int32_t id) const {
    AttrSet<double> bonus;
    if (!player) return bonus;
    const EquipStrengthenVo& vo = row(id);
    // Hides the function add() above within this method. All kinds that match are added up,
    // whereas EquipConfigInfo::getPower() picks one.
    const auto add = [&](ExclusiveKind kind, std::int32_t exclusive) {
        const EquipExclusiveVo* match = EquipExclusiveConfig::instance().getMatching(kind, exclusive, *player);
        if (match)
            for (const Attr a : allAttributes) bonus[a] += match->attributes[a];
    };
    add(ExclusiveKind::Club, vo.exclusiveClub);
    add(ExclusiveKind::Player, vo.exclusivePlayer);
    add(ExclusiveKind::Place, vo.exclusivePlace);
    return bonus;
}

std::int32_t EquipStrengthenConfig::getAttributeValue(std::int32_t id, double baseValue, std::int32_t level,
                                                      std::int32_t refineLevel, const PlayerConfigInfo* player,
                                                      Attr attribute) const {
    // Both shares are rounded before the bonus: 45 with ratios 0.1 and 0.05 gives 49 + 2, and a
    // bonus of 0.2 makes 61. Rounding only at the end would give 62.
    const auto strengthened = rt::saturateToInt(baseValue * (1 + getStrengthenRatio(id, level)));
    const auto refined = rt::saturateToInt(baseValue * getRefineRatio(id, refineLevel));
    return rt::saturateToInt(rt::saturatingAdd(strengthened, refined) * (1 + getExclusiveBonus(player, id)[attribute]));
}

void EquipStrengthenConfig::addStrengthenCosts(std::int32_t id, std::int32_t level, Totals& totals) const {
    const EquipStrengthenVo& vo = row(id);
    // Starts at 2 because level 1 is free. With 100 and an increment of 50, level 4 adds 100 + 150
    // + 200 = 450.
    for (std::int32_t step = 2; step <= level; ++step)
        add(totals[goods::Euro], vo.strengthenBasePrice + (step - 2.0) * vo.strengthenIncrPrice);
}

void EquipStrengthenConfig::addRefineCosts(std::int32_t id, std::int32_t refineLevel, Totals& totals) const {
    const EquipStrengthenVo& vo = row(id);
    for (std::int32_t step = 1; step <= refineLevel; ++step) {
        add(totals[goods::Euro], vo.refineBasePrice + (step - 1.0) * vo.refineIncrPrice);
        add(totals[vo.refineDebrisType], vo.getRefineDebris(step));
    }
}

std::vector<GoodsInfo> EquipStrengthenConfig::getSpentGoods(std::int32_t id, std::int32_t level,
                                                            std::int32_t refineLevel) const {
    Totals totals;
    addStrengthenCosts(id, level, totals);
    addRefineCosts(id, refineLevel, totals);
    std::vector<GoodsInfo> spent;
    // The map is ordered, so the goods come out by ascending id.
    for (const auto& [goodsId, amount] : totals) spent.emplace_back(goodsId, std::uint32_t(amount));
    return spent;
}

const Table<std::int32_t, EquipExclusiveVo>& EquipExclusiveConfig::of(ExclusiveKind kind) const {
    // The enum value is the index, so the array must grow with the enum. No loader fills the table
    // of None, and lookups there find nothing.
    return rows_[std::size_t(kind)];
}

void EquipExclusiveConfig::loadExclusivePlaces(const XmlElement& root) {
    fillMap(rows_[std::size_t(ExclusiveKind::Place)], &EquipExclusiveVo::id, root, "equipPlaces");
}

void EquipExclusiveConfig::loadExclusivePlayers(const XmlElement& root) {
    fillMap(rows_[std::size_t(ExclusiveKind::Player)], &EquipExclusiveVo::id, root, "equipPlayers");
}

void EquipExclusiveConfig::loadExclusiveClubs(const XmlElement& root) {
    fillMap(rows_[std::size_t(ExclusiveKind::Club)], &EquipExclusiveVo::id, root, "equipClubs");
}

const EquipExclusiveVo* EquipExclusiveConfig::getMatching(ExclusiveKind kind, std::int32_t id,
                                                          const PlayerConfigInfo& player) const {
    const EquipExclusiveVo* found = id == 0 ? nullptr : getExclusive(kind, id);
    if (!found) return nullptr;
    const std::int32_t mark = kind == ExclusiveKind::Player ? player.configId
                              : kind == ExclusiveKind::Club ? player.clubId
                                                            : player.pos;
    return found->favours == mark ? found : nullptr;
}

void EquipRefineLevelConfig::loadTable(const XmlElement& root) {
    rows_ = {};
    fillMap(rows_, &EquipRefineLevelVo::level, root, "equipRefineLevels");
}

GearCaps EquipRefineLevelConfig::getCaps(std::int32_t managerLevel, GoodsKind kind, std::int32_t quality) const {
    const EquipRefineLevelVo* row = getLevelCaps(managerLevel);
    // An unknown manager level gets the default caps: level 1 and no refining.
    if (!row) return {};
    const bool card = kind == GoodsKind::AdCard;
    const std::vector<bool>& opens = card ? row->adRefineOpens : row->refineOpens;
    // Quality 1 uses entry 0. Quality 0 wraps around to a huge index, which the size check below
    // turns into no refining.
    const auto place = std::size_t(quality - 1);
    const bool refines = place < opens.size() && opens[place];
    return card ? GearCaps{row->adLevel, row->adRefineLevel, refines}
                : GearCaps{row->equipLevel, row->equipRefineLevel, refines};
}

}  // namespace korvale
