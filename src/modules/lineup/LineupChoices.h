#pragma once

#include "modules/lineup/LineupDraft.h"

#include <optional>
#include <vector>

namespace korvale {

// Selection rules of the line-up screens: which players fit a position, and which are the best.
namespace LineupChoices {

// The players who can replace a field player: famous ones first, then by power.
std::vector<PlayerPtr> forField(const LineupDraft& draft, const PlayerInfo& target);
// The players who can join the bench, in place of `target` unless it is null: by fame, level and quality.
std::vector<PlayerPtr> forBench(const LineupDraft& draft, const PlayerInfo* target);

// Returns the strongest of the players if he is stronger than `other`, who may be null; otherwise null. In the super
// league, tired players are weaker.
PlayerPtr betterThan(const PlayerInfo* other, const std::vector<PlayerPtr>& players, const LineupInfo& lineup);

// Returns the bench after `in` has replaced `out` on the field.
std::vector<PlayerPtr> benchAfterReplace(std::vector<PlayerPtr> bench, const PlayerPtr& in, const PlayerPtr& out);

struct FieldAndBench {
    FormationLayout::Slots<PlayerPtr> players;
    std::vector<PlayerPtr> bench;
};
// Replaces weaker field players by stronger ones from the reserve and the bench. None: the eleven is the best already.
std::optional<FieldAndBench> recommended(const LineupDraft& draft);

using Eleven = std::optional<FormationLayout::Slots<PlayerPtr>>;
Eleven strongest(const LineupDraft& draft, std::int32_t formID);  // none: a slot would stay empty
bool canFill(const LineupDraft& draft, std::int32_t formID);

}  // namespace LineupChoices
}  // namespace korvale
