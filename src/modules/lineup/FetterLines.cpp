/*
 * Builds the markup that lists a player's bonds, one line each, joined by breaks. fetterLines()
 * walks the bonds in the table's order and leaves the colouring of each to fetterLine().
 */
#include "modules/lineup/FetterLines.h"

#include "data/Markup.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/FetterConfig.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <vector>

namespace korvale {
namespace {

std::string fetterLine(const FetterVo& fetter, std::span<const std::int32_t> present, const FetterColours& colours,
                       std::string_view between) {
    const bool active = fetter.isComplete(present);
    const std::uint32_t colour = active ? colours.active : colours.inactive;
    // The names run parallel to fetter.groups, so one index serves both. Only an incomplete bond
    // has members coloured singly: with B alone present out of A, B and C, B gets colours.present
    // inside a line of colours.inactive.
    std::vector<std::string> members = PropConfigUtil::getNames(fetter.groups);
    for (std::size_t i = 0; !active && i < members.size(); ++i)
        if (std::ranges::find(present, fetter.groups[i]) != present.end())
            members[i] = colorText(members[i], colours.present);
    return colorText(fmt::format("【{}】 {}{}{}", fetter.name, fmt::join(members, "、"), between,
                                 fmt::join(fetter.getBonusTexts(colour), "、")),
                     colour);
}

}  // namespace

std::string fetterLines(std::int32_t playerId, std::span<const std::int32_t> present, const FetterColours& colours,
                        std::string_view between) {
    std::vector<std::string> lines;
    for (const FetterVo* fetter : FetterConfig::instance().getPlayerFetters(playerId, true))
        lines.push_back(fetterLine(*fetter, present, colours, between));
    // Without bonds the join yields an empty string, which callers can test for.
    return fmt::format("{}", fmt::join(lines, "<br/>"));
}

}  // namespace korvale
