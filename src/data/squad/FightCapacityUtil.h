#pragma once

#include "data/Attributes.h"

#include <algorithm>
#include <cstdint>
#include <span>

namespace korvale {

class LineupInfo;
struct PlayerInfo;

// Computes the fighting power of players and line-ups.
namespace FightCapacityUtil {

// The power of a single player. The club's medals only count if the line-up has this card or a copy of it.
std::int32_t playerFightPower(const PlayerInfo& player, const LineupInfo& lineup);

std::int32_t countFightPower(const LineupInfo& lineup);
// The power of a line-up in the super league. The condition of the bench always counts, that of the field players only
// with `withCondition`.
std::int32_t leagueFightPower(const LineupInfo& lineup, bool withCondition = false);
double conditionFactor(std::int32_t vit);

// The condition of players in the super league: a match costs field players some, and restores some to the bench.
constexpr std::int32_t fresh = 150, exhausted = 10, matchCost = 10, restGain = 30;
constexpr std::int32_t afterMatch(std::int32_t vit) {
    return std::max(vit - matchCost, exhausted);
}
constexpr std::int32_t afterRest(std::int32_t vit) {
    return std::min(vit + restGain, fresh);
}

// The parts of the power that the screens list. The first one is the rest of the total, so that they add up to it.
std::int32_t fieldBaseFightPower(const LineupInfo& lineup);
std::int32_t formationFightPower(const LineupInfo& lineup);
std::int32_t tacticsFightPower(const LineupInfo& lineup);
std::int32_t fetterFightPower(const LineupInfo& lineup);
std::int32_t benchFightPower(const LineupInfo& lineup, bool withCondition = false);

// The formation's bonus on a group of three attributes, in percent.
std::int32_t formationBonusPercent(const LineupInfo& lineup, std::span<const Attr> group);

}  // namespace FightCapacityUtil
}  // namespace korvale
