#pragma once

#include "modules/lineup/LineupDraft.h"

#include <optional>
#include <vector>

namespace korvale {

// The choices that the line-up screens offer: who can play where, and who should.
namespace LineupChoices {

// The players who can take the place of a field player: famous ones first, then by their power.
std::vector<PlayerPtr> forField(const LineupDraft& draft, const PlayerInfo& target);
// The players who can sit on the bench, in place of `target` if there is one: by fame, level and quality.
std::vector<PlayerPtr> forBench(const LineupDraft& draft, const PlayerInfo* target);

// The bench after one of its players, or one from outside, has taken a field player's place.
std::vector<PlayerPtr> benchAfterReplace(std::vector<PlayerPtr> bench, const PlayerPtr& in, const PlayerPtr& out);

using Eleven = std::optional<FormationLayout::Slots<PlayerPtr>>;
Eleven recommended(const LineupDraft& draft);                     // nothing: the line-up is the best already
Eleven strongest(const LineupDraft& draft, std::int32_t formID);  // nothing: a place would stay empty
bool canFill(const LineupDraft& draft, std::int32_t formID);

}  // namespace LineupChoices
}  // namespace korvale
