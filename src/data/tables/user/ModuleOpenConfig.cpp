#include "data/tables/user/ModuleOpenConfig.h"

#include "data/tables/reading/RowReader.h"

#include <algorithm>

namespace korvale {
namespace {

struct Icon {
    std::string_view functionId;
    int number;
};
constexpr Icon icons[] = {{"XT00105", 1},  {"XT00106", 3},  {"XT00402", 5},  {"XT00505", 7},  {"XT00504", 8},
                          {"XT01202", 9},  {"XT00101", 10}, {"XT00403", 11}, {"XT00404", 13}, {"XT00701", 14},
                          {"XT00600", 15}, {"XT00110", 16}, {"XT00104", 16}, {"XT00103", 17}, {"XT00112", 17},
                          {"XT01301", 18}, {"XT00303", 19}, {"XT01201", 20}, {"XT01600", 21}, {"XT00506", 22},
                          {"XT01701", 23}, {"XT01801", 24}};

constexpr std::array<std::string_view, 10> guided{"XT00504", "XT01201", "XT00106", "XT00505", "XT00403",
                                                  "XT00404", "XT00112", "XT01701", "XT01301", "XT01801"};

}  // namespace

void ModuleOpenConfig::loadTable(const XmlElement& root) {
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
    const auto icon = std::ranges::find(icons, functionId, &Icon::functionId);
    return icon == std::end(icons) ? "" : fmt::format("assets.funcIcon_{}", icon->number);
}

bool ModuleOpenConfig::hasOpenGuide(std::string_view functionId) {
    return std::ranges::find(guided, functionId) != guided.end();
}

}  // namespace korvale
