/*
 * Holds the slot layout of each formation and chooses players for it. Both line-up methods join
 * the field and free players into one list, let strongest() rank them into groups by position, and
 * then hand out indexes from those groups slot by slot. An index below the field's size therefore
 * means a player already on the field, and higher ones mean free players. Nothing is stored
 * between calls. canFillFormation answers by counting alone, without ranking.
 */
#include "data/tables/squad/FormationLayout.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <set>
#include <vector>

namespace korvale {
namespace {

struct Formation {
    std::int32_t id;
    FormationLayout::Slots<std::int32_t> positions;
};

// The digits of an id count the codes 3, 2 and 1 in its row: 352 has three 3s, five 2s and two 1s,
// and a single 4 completes the eleven. A new row must keep this sum and use only codes 1 to 4,
// because newLineup indexes the groups with them unchecked.
constexpr std::array<Formation, 7> formations{{
    {352, {1, 1, 2, 2, 2, 2, 2, 3, 3, 3, 4}},
    {442, {1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 4}},
    {433, {1, 1, 1, 2, 2, 2, 3, 3, 3, 3, 4}},
    {532, {1, 1, 2, 2, 2, 3, 3, 3, 3, 3, 4}},
    {541, {1, 2, 2, 2, 2, 3, 3, 3, 3, 3, 4}},
    {451, {1, 2, 2, 2, 2, 2, 3, 3, 3, 3, 4}},
    {343, {1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 4}},
}};

constexpr std::array positionLabels{"CF", "CM", "CB", "GK"};
constexpr std::array positionNames{"前锋", "中场", "后卫", "门将"};

const char* pick(const std::array<const char*, 4>& texts, std::int32_t code) {
    // Code 1 is at index 0; codes outside 1 to 4 give null.
    return code >= 1 && code <= 4 ? texts[std::size_t(code) - 1] : nullptr;
}

// The strongest players for each position, as many as the formation has slots, without copies of the same player.
using Groups = std::array<std::vector<std::size_t>, 5>;  // by position code

// Walks the players from the highest power down and puts each into the group of his position until
// it is full. Each group thus ends up sorted by falling power, which lets callers take the best
// remaining player from its front. Group 0 stays empty.
Groups strongest(std::int32_t formID, std::span<const LineupCandidate> all, std::span<const LineupCandidate> bench) {
    std::vector<std::size_t> order(all.size());
    std::iota(order.begin(), order.end(), std::size_t{0});
    // Stability matters on ties: field players come first in the list, so a free player of equal
    // power doesn't displace them.
    std::ranges::stable_sort(order, std::greater(), [&](std::size_t i) { return all[i].power; });

    std::set<std::int32_t> seen;
    // Marking the bench first excludes its players and all their copies.
    for (const LineupCandidate& player : bench) seen.insert(player.srcID);
    Groups groups;
    for (const std::size_t i : order) {
        const std::int32_t pos = all[i].pos;
        // Since the order is by power, the first copy met is the strongest, and the later ones
        // fail to insert.
        if (!seen.insert(all[i].srcID).second || pos < 1 || pos > 4) continue;
        auto& group = groups[std::size_t(pos)];
        // An unknown formation counts 0 slots everywhere, so all groups stay empty.
        if (std::ssize(group) < FormationLayout::countPosition(formID, pos)) group.push_back(i);
    }
    return groups;
}

std::vector<LineupCandidate> joined(std::span<const LineupCandidate> field, std::span<const LineupCandidate> free) {
    std::vector<LineupCandidate> all(field.begin(), field.end());
    all.insert(all.end(), free.begin(), free.end());
    return all;
}

}  // namespace

const char* FormationLayout::getPosLabel(std::int32_t code) {
    return pick(positionLabels, code);
}
const char* FormationLayout::getPosName(std::int32_t code) {
    return pick(positionNames, code);
}

const FormationLayout::Slots<std::int32_t>* FormationLayout::getPositions(std::int32_t formID) {
    const auto found = std::ranges::find(formations, formID, &Formation::id);
    return found == formations.end() ? nullptr : &found->positions;
}

std::int32_t FormationLayout::countPosition(std::int32_t formID, std::int32_t code) {
    const auto* positions = getPositions(formID);
    return positions ? std::int32_t(std::ranges::count(*positions, code)) : 0;
}

bool FormationLayout::canFillFormation(std::int32_t formID, std::span<const LineupCandidate> field,
                                       std::span<const LineupCandidate> free, std::span<const LineupCandidate> bench) {
    std::set<std::int32_t> used;
    std::map<std::int32_t, std::int32_t> atPosition;
    for (const LineupCandidate& player : bench) used.insert(player.srcID);
    for (const LineupCandidate& player : field) {
        used.insert(player.srcID);
        ++atPosition[player.pos];
    }
    // The insertion fails for a copy of a bench player, a field player or an earlier free player,
    // so it adds nothing to the count.
    for (const LineupCandidate& player : free)
        if (used.insert(player.srcID).second) ++atPosition[player.pos];

    // The layout must be checked as well: an unknown formation needs 0 players at each position
    // and would otherwise pass.
    return getPositions(formID) && std::ranges::all_of(std::array{CF, CM, CB, GK}, [&](std::int32_t code) {
               return atPosition[code] >= countPosition(formID, code);
           });
}

FormationLayout::Lineup FormationLayout::bestLineup(std::int32_t formID, std::span<const LineupCandidate> field,
                                                    std::span<const LineupCandidate> free,
                                                    std::span<const LineupCandidate> bench) {
    if (field.size() != slotCount) return {};
    const auto all = joined(field, free);
    Groups groups = strongest(formID, all, bench);
    const auto groupOf = [&](std::size_t slot) -> std::vector<std::size_t>& {
        const std::int32_t pos = field[slot].pos;
        // A position outside 1 to 4 maps to the empty group 0, so such a slot keeps its player.
        return groups[pos >= 1 && pos <= 4 ? std::size_t(pos) : 0];
    };

    std::vector<std::size_t> losing;  // slots whose players aren't among the strongest
    // Players who stay are removed from their groups, which leaves only newcomers there. This must
    // finish for all slots before any replacement, or a slot could receive a player who keeps a
    // later one. If slots 0 and 1 are forwards with power 50 and 80, and a free forward at index
    // 11 has 70, a formation with two forwards gets the group 1, 11: slot 1 stays and slot 0
    // receives 11.
    for (std::size_t slot = 0; slot < slotCount; ++slot)
        if (std::erase(groupOf(slot), slot) == 0) losing.push_back(slot);

    Slots<std::size_t> lineup;
    std::iota(lineup.begin(), lineup.end(), std::size_t{0});
    bool changed = false;
    for (const std::size_t slot : losing) {
        auto& group = groupOf(slot);
        if (group.empty()) continue;  // no replacement left
        lineup[slot] = group.front();
        group.erase(group.begin());
        changed = true;
    }
    return changed ? Lineup(lineup) : std::nullopt;
}

FormationLayout::Lineup FormationLayout::newLineup(std::int32_t formID, std::span<const LineupCandidate> field,
                                                   std::span<const LineupCandidate> free,
                                                   std::span<const LineupCandidate> bench) {
    const auto* positions = getPositions(formID);
    if (!positions) return {};
    // The joined list can be temporary because the groups hold indexes, not references.
    Groups groups = strongest(formID, joined(field, free), bench);
    Slots<std::size_t> lineup{};
    for (std::size_t slot = 0; slot < slotCount; ++slot) {
        auto& group = groups[std::size_t((*positions)[slot])];
        // One slot without a player rejects the whole line-up, rather than returning it partly
        // filled.
        if (group.empty()) return {};
        lineup[slot] = group.front();
        group.erase(group.begin());
    }
    return lineup;
}

}  // namespace korvale
