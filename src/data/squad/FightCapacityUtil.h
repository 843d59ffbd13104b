#pragma once

#include "data/Attributes.h"

#include <algorithm>
#include <cstdint>
#include <span>

namespace korvale {

class LineupInfo;
struct PlayerInfo;

// The power by which the game rates players and line-ups, and what it is made of.
namespace FightCapacityUtil {

// A player's own power; the club's medals count for those who are in the line-up.
std::int32_t playerFightPower(const PlayerInfo& player, const LineupInfo& lineup);

std::int32_t countFightPower(const LineupInfo& lineup);
// A line-up's power in the super league: tired players are worth less; the bench always counts as tired as it is.
std::int32_t leagueFightPower(const LineupInfo& lineup, bool withCondition = false);
double conditionFactor(std::int32_t vit);

// Freshness there: a match takes some from who plays, and gives some back to who sits on the bench.
constexpr std::int32_t fresh = 150, exhausted = 10, matchCost = 10, restGain = 30;
constexpr std::int32_t afterMatch(std::int32_t vit) {
    return std::max(vit - matchCost, exhausted);
}
constexpr std::int32_t afterRest(std::int32_t vit) {
    return std::min(vit + restGain, fresh);
}

// The shares that the screens list.
std::int32_t fieldBaseFightPower(const LineupInfo& lineup);
std::int32_t formationFightPower(const LineupInfo& lineup);
std::int32_t tacticsFightPower(const LineupInfo& lineup);
std::int32_t fetterFightPower(const LineupInfo& lineup);
std::int32_t benchFightPower(const LineupInfo& lineup, bool withCondition = false);

// The percentage by which the formation raises a group of three attributes.
std::int32_t formationBonusPercent(const LineupInfo& lineup, std::span<const Attr> group);

}  // namespace FightCapacityUtil
}  // namespace korvale
