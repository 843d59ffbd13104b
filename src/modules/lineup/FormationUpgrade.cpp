/*
 * Words the effects of a formation at a level and at the one above it, all within the constructor.
 * The attribute groups aren't fixed: the attributes are sorted by their current ratio and cut into
 * threes. Where the tables have no next level, the later value reads as the maximum.
 */
#include "modules/lineup/FormationUpgrade.h"

#include "data/Percents.h"
#include "data/squad/FormationData.h"
#include "data/tables/squad/FormationConfig.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

namespace korvale {
namespace {

constexpr const char* top = "最大";

std::string labels(std::span<const Attr> attributes) {
    std::vector<const char*> names;
    for (const Attr a : attributes) names.push_back(attributeName(a));
    return fmt::format("{}", fmt::join(names, "、"));
}

std::string levelName(std::int32_t level) {
    const auto& names = FormationAdditionVo::LevelNames;
    // Negative levels use entry 0, and levels past the end read as the maximum: with five names,
    // level 4 gets the last one and level 5 gets `top`.
    return level < std::int32_t(names.size()) ? names[std::size_t(std::max(level, 0))] : top;
}

}  // namespace

FormationTexts::FormationTexts(std::int32_t formID, std::int32_t level) : name{levelName(level), levelName(level + 1)} {
    const FormationConfig& table = FormationConfig::instance();
    // Replaces a missing row for the current level. It has to outlive `ratios`, which may refer
    // into it.
    const FormationAdditionVo none;
    const FormationAdditionVo* next = table.getAddition(formID, level + 1);
    const FormationAdditionVo* now = table.getAddition(formID, level);
    const AttrSet<double>& ratios = (now ? now : &none)->ratios;
    std::array order = allAttributes;
    // The sort is stable, so attributes with equal ratios keep the order of allAttributes.
    std::ranges::stable_sort(order, {}, [&](Attr a) { return ratios[a]; });
    for (std::size_t i = 0; i < additions.size(); ++i) {
        // Group 1 takes entries 3 to 5 of the order. The ratio of the first entry is shown for all
        // three, at both levels, so the figure fits the others only if their ratios are equal.
        const auto group = std::span(order).subspan(i * 3, 3);
        additions[i].now = fmt::format("{}  {}%", labels(group), wholePercents(ratios[group[0]]));
        additions[i].next = next ? fmt::format("{}%", wholePercents(next->ratios[group[0]])) : top;
    }

    const FormationRestrainVo* restrain = table.getRestrain(formID, level);
    const FormationRestrainVo* stronger = table.getRestrain(formID, level + 1);
    // Without a restrain row the targets keep formID 0 and empty texts.
    for (std::size_t i = 0; restrain && i < targets.size() && i < restrain->targets.size(); ++i) {
        targets[i].formID = restrain->targets[i];
        targets[i].name = FormationData::formationName(restrain->targets[i]) + "阵型";
        const std::span keys = i == 0 ? restrain->firstKeys : restrain->secondKeys;
        targets[i].loses.now =
            fmt::format("{}-{}%", labels(keys.first(std::min<std::size_t>(keys.size(), 3))), restrain->percent);
        targets[i].loses.next = stronger ? fmt::format("-{}%", stronger->percent) : top;
    }
}

}  // namespace korvale
