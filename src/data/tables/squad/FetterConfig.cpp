/*
 * Loads the bonds between players and the manager levels that open bench slots. Bonds are kept by
 * id, and byPlayer_ maps each group member to the ids of its bonds, so getPlayerFetters() needs no
 * search through all of them; getFettersOf() builds on it. Bench slots are independent of the
 * bonds and have their own reading function.
 */
#include "data/tables/squad/FetterConfig.h"

#include "data/Markup.h"
#include "data/Percents.h"
#include "data/tables/reading/RowReader.h"
#include "runtime/base/Contains.h"

#include <algorithm>

namespace korvale {
namespace {

// Splits at hyphens, so "7-12" gives the ids 7 and 12; negative ids can't be written this way.
std::vector<std::int32_t> playersOf(const XmlElement& row, const char* name) {
    std::vector<std::int32_t> ids;
    for (const std::string_view part : rows::parts(row.attribute(name).value(), '-'))
        rows::set(part, Rule::Typed, ids.emplace_back());
    return ids;
}

}  // namespace

bool FetterVo::isHitPlayer(std::int32_t playerId) const {
    return rt::contains(hitPlayers, playerId);
}
bool FetterVo::isGroupPlayer(std::int32_t playerId) const {
    return rt::contains(groups, playerId);
}

bool FetterVo::isComplete(std::span<const std::int32_t> playerIds, std::vector<std::int32_t>* missing) const {
    bool complete = true;
    for (const std::int32_t member : groups) {
        if (rt::contains(playerIds, member)) continue;
        complete = false;
        // Without a list to fill, the first absent player settles the result.
        if (!missing) break;
        missing->push_back(member);
    }
    return complete;
}

std::vector<std::string> FetterVo::getBonusTexts(std::uint32_t colour) const {
    std::vector<std::string> texts;
    for (const Attr a : allAttributes)
        if (ratios[a] > 0)
            texts.push_back(fmt::format("{}+{}%", colorText(attributeName(a), colour), wholePercents(ratios[a])));
    return texts;
}

void FetterConfig::loadFetters(const XmlElement& root) {
    fetters_ = {};
    byPlayer_.clear();
    for (const XmlElement& row : rowsOf(root)) {
        auto fetter = readRow<FetterVo>(row, Rule::Copied);
        fetter.hitPlayers = playersOf(row, "hitPlayers");
        fetter.groups = playersOf(row, "groups");
        // Needs hitPlayers to be filled already. Stable, so both parts keep the file's order:
        // group 1-3-5 with hit player 3 becomes 3, 1, 5.
        std::ranges::stable_partition(fetter.groups, [&](std::int32_t id) { return fetter.isHitPlayer(id); });
        // Copied first, because the record is moved from in the next call.
        const std::int32_t id = fetter.id;
        fetters_.put(id, std::move(fetter));
    }
    // Runs after all rows are stored, since a later row can replace an earlier one with the same
    // id, whose players must not be indexed.
    for (const FetterVo& fetter : fetters_)
        for (const std::int32_t player : fetter.groups) byPlayer_[player].push_back(fetter.id);
}

void FetterConfig::loadOpenConditions(const XmlElement& root) {
    const auto rows = rowsOf(root);
    openLevels_.assign(rows.size(), 0);
    for (const XmlElement& row : rows) {
        // Slots count from 1 in the file. A count of 0 wraps round to the largest size_t and so
        // fails the range check below.
        const auto slot = std::size_t(readValue<std::int32_t>(row, "count")) - 1;
        if (slot >= openLevels_.size()) throw RowError(row, "count", "no slot of the bench");
        openLevels_[slot] = readValue<std::int32_t>(row, "level");
    }
}

std::vector<const FetterVo*> FetterConfig::getPlayerFetters(std::int32_t playerId, bool hitOnly) const {
    std::vector<const FetterVo*> found;
    if (const auto ids = byPlayer_.find(playerId); ids != byPlayer_.end())
        for (const std::int32_t id : ids->second)
            if (const FetterVo* fetter = getFetter(id); !hitOnly || fetter->isHitPlayer(playerId))
                found.push_back(fetter);
    return found;
}

std::vector<const FetterVo*> FetterConfig::getFettersOf(std::span<const std::int32_t> playerIds) const {
    std::vector<const FetterVo*> found;
    for (const std::int32_t player : playerIds)
        for (const FetterVo* fetter : getPlayerFetters(player, true))
            if (!rt::contains(found, fetter)) found.push_back(fetter);
    return found;
}

std::int32_t FetterConfig::getBenchOpenCount(std::int32_t managerLevel) const {
    // Counts the slots before the first closed one: levels 1, 10 and 20 give 2 open slots at
    // manager level 12. The levels are expected to ascend by slot.
    const auto closed = std::ranges::find_if(openLevels_, [&](std::int32_t level) { return level > managerLevel; });
    return std::int32_t(closed - openLevels_.begin());
}

std::int32_t FetterConfig::getBenchOpenLevel(std::int32_t slotIndex) const {
    // An index outside the list gives 0.
    return slotIndex >= 0 && std::size_t(slotIndex) < openLevels_.size() ? openLevels_[std::size_t(slotIndex)] : 0;
}

}  // namespace korvale
