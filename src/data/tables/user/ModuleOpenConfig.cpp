/*
 * Keeps two tables, the unlock conditions of functions and the tips of the level-up pop-up, and
 * answers lookups by function id or by level. Each loader fills one table and doesn't depend on
 * the other; a lookup before its loader has run finds no row. Such a miss gives 0 as the open
 * level, but an exception for the tip ids. Icons and guides come from the fixed lists below, so
 * they need no table.
 */
#include "data/tables/user/ModuleOpenConfig.h"

#include "data/Functions.h"
#include "data/tables/reading/RowReader.h"
#include "runtime/base/Contains.h"

#include <algorithm>

namespace korvale {
namespace {

// Functions may share a number, as formations and formationTraining do with 16, so the number
// doesn't identify a function.
struct Icon {
    std::string_view functionId;
    int number;
};
constexpr Icon icons[] = {{functions::playerLevels, 1},
                          {functions::playerStars, 3},
                          {functions::eliteCopies, 5},
                          {functions::ladder, 7},
                          {functions::sponsorTalks, 8},
                          {functions::dailyTasks, 9},
                          {functions::bench, 10},
                          {functions::kingFeast, 11},
                          {functions::peakDuel, 13},
                          {functions::club, 14},
                          {functions::scouts, 15},
                          {functions::formations, 16},
                          {functions::formationTraining, 16},
                          {functions::tactics, 17},
                          {functions::tacticsTraining, 17},
                          {functions::recycling, 18},
                          {functions::playerMarket, 19},
                          {functions::mainTasks, 20},
                          {functions::superLeague, 21},
                          {functions::sponsors, 22},
                          {functions::collection, 23},
                          {functions::strengthening, 24}};

// The count must be raised along with the list. A count above the number of ids still compiles and
// leaves empty entries at the end.
constexpr std::array<std::string_view, 10> guided{
    functions::sponsorTalks, functions::mainTasks,    functions::playerStars,     functions::ladder,
    functions::kingFeast,    functions::peakDuel,     functions::tacticsTraining, functions::collection,
    functions::recycling,    functions::strengthening};

}  // namespace

void ModuleOpenConfig::loadTable(const XmlElement& root) {
    // Starts from an empty table, so that rows of an earlier load don't remain.
    functions_ = {};
    fillMap(functions_, &ModuleOpenVo::id, root, "items");
}

void ModuleOpenConfig::loadLevelTips(const XmlElement& root) {
    tips_ = {};
    fillMap(tips_, &LevelTipVo::level, root, "items");
}

std::int32_t ModuleOpenConfig::getOpenLevel(std::string_view functionId) const {
    const ModuleOpenVo* function = getOpenRecord(functionId);
    return function ? function->level : 0;
}

std::int32_t ModuleOpenConfig::getMinOpenLevel(std::initializer_list<std::string_view> functionIds) const {
    if (functionIds.size() == 0) return -1;
    // Seeds the minimum with a level from the list, since a seed of 0 would hide all positive
    // ones. A function without a row takes part as 0: levels 12 and 8 give 8, but with such a
    // function added the result is 0.
    std::int32_t least = getOpenLevel(*functionIds.begin());
    for (const std::string_view id : functionIds) least = std::min(least, getOpenLevel(id));
    return least;
}

std::array<std::string, 3> ModuleOpenConfig::getLevelTipIds(std::int32_t level) const {
    const LevelTipVo* tip = getLevelTip(level);
    if (!tip) throw std::out_of_range("该等级无提示性信息!!!!");
    return tip->moduleIds();
}

std::string ModuleOpenConfig::getFunctionIcon(std::string_view functionId) {
    // For ladder this finds 7 and gives "assets.funcIcon_7".
    const auto icon = std::ranges::find(icons, functionId, &Icon::functionId);
    return icon == std::end(icons) ? "" : fmt::format("assets.funcIcon_{}", icon->number);
}

bool ModuleOpenConfig::hasOpenGuide(std::string_view functionId) {
    return rt::contains(guided, functionId);
}

}  // namespace korvale
