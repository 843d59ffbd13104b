/*
 * Turns players' attributes into fighting power: a base is raised by bonus ratios, summed over the
 * attributes and divided by 100. The ratios of bonds, cards, formation and tactics are added
 * before they multiply the base, so they don't compound. A line-up's total is the power of its
 * field players plus a reduced share for the bench. The functions for single parts compute each
 * bonus alone, and the field base takes what remains.
 */
#include "data/squad/FightCapacityUtil.h"

#include "data/Percents.h"
#include "data/squad/LineupInfo.h"
#include "runtime/base/Numbers.h"

#include <algorithm>

namespace korvale::FightCapacityUtil {
namespace {

// Each part of the attributes is truncated separately, as on the screens.
PlayerProperty ownBase(const PlayerInfo& player) {
    return truncated(player.config.property) + truncated(player.levelProp()) + truncated(player.starProp()) +
           truncated(player.evolveProp()) + truncated(player.equipProp()) + truncated(player.cardBaseProp());
}

// The totals, the formation's part and the bench use this base; the parts of tactics and bonds use
// ownBase(), without the stage.
PlayerProperty stagedBase(const PlayerInfo& player) {
    return ownBase(player) + truncated(player.stageProp());
}

PlayerProperty medals() {
    return truncated(PlayerInfo::medalProp());
}

// Sums up `value(slot, player)` over all field players.
template <class F>
std::int32_t fieldSum(const LineupInfo& lineup, F value) {
    // The sum stops at the integer limit instead of overflowing. Empty slots are skipped but still
    // counted in `slot`, on which the tactics' ratio depends.
    std::int32_t sum = 0;
    for (std::size_t slot = 0; slot < lineup.players.size(); ++slot)
        if (const PlayerPtr& player = lineup.players[slot]) sum = rt::saturatingAdd(sum, value(slot, *player));
    return sum;
}

std::int32_t fieldFightPower(const LineupInfo& lineup, bool withCondition) {
    // Includes the bench, so a bench player can help to complete a field player's bond.
    const std::vector<std::int32_t> present = lineup.fieldAndBenchPlayerSrcID();
    const PlayerProperty formation = lineup.formationRatios(), medal = medals();
    return fieldSum(lineup, [&](std::size_t slot, const PlayerInfo& player) {
        const PlayerProperty ratios =
            lineup.fetterRatios(player, present) + player.cardRatioProp() + formation + lineup.tacticsRatio(slot);
        // With attributes of 20000 in total and ratios of 0.1 and 0.15 on each, this gives 20000 *
        // 1.25 = 25000, which is a power of 250.
        const std::int32_t value = truncatedSum((stagedBase(player) + medal) * (ratios + 1));
        // The division drops each player's remainder: values of 199 and 199 give 1 + 1, not 3.
        return (withCondition ? rt::saturateToInt(value * conditionFactor(player.vit)) : value) / 100;
    });
}

PlayerProperty fieldBaseSums(const LineupInfo& lineup) {
    const PlayerProperty medal = medals();
    PlayerProperty sums;
    for (const PlayerPtr& player : lineup.players)
        if (player) sums += stagedBase(*player) + medal;
    return sums;
}

}  // namespace

std::int32_t playerFightPower(const PlayerInfo& player, const LineupInfo& lineup) {
    PlayerProperty base = stagedBase(player);
    if (lineup.containsSrcID(player.srcID)) base += medals();
    return truncatedSum(base * (player.cardRatioProp() + 1)) / 100;
}

std::int32_t countFightPower(const LineupInfo& lineup) {
    return fieldFightPower(lineup, false) + benchFightPower(lineup);
}

std::int32_t leagueFightPower(const LineupInfo& lineup, bool withCondition) {
    return fieldFightPower(lineup, withCondition) + benchFightPower(lineup, true);
}

double conditionFactor(std::int32_t vit) {
    // The integer division makes steps of 20: 150 gives 1.0, 100 gives 0.8, and values below 20
    // give 0.3.
    return (3 + std::clamp(vit / 20, 0, 7)) / 10.0;
}

std::int32_t fieldBaseFightPower(const LineupInfo& lineup) {
    // This part also absorbs the cards' bonuses and the rounding differences of the other parts.
    return countFightPower(lineup) - formationFightPower(lineup) - tacticsFightPower(lineup) -
           fetterFightPower(lineup) - benchFightPower(lineup);
}

std::int32_t formationFightPower(const LineupInfo& lineup) {
    return truncatedSum(fieldBaseSums(lineup) * lineup.formationRatios()) / 100;
}

std::int32_t tacticsFightPower(const LineupInfo& lineup) {
    const PlayerProperty medal = medals();
    return fieldSum(lineup,
                    [&](std::size_t slot, const PlayerInfo& player) {
                        return truncatedSum((ownBase(player) + medal) * lineup.tacticsRatio(slot));
                    }) /
           100;
}

std::int32_t fetterFightPower(const LineupInfo& lineup) {
    const std::vector<std::int32_t> present = lineup.fieldAndBenchPlayerSrcID();
    const PlayerProperty medal = medals();
    return fieldSum(lineup,
                    [&](std::size_t, const PlayerInfo& player) {
                        return truncatedSum((ownBase(player) + medal) * lineup.fetterRatios(player, present));
                    }) /
           100;
}

std::int32_t benchFightPower(const LineupInfo& lineup, bool withCondition) {
    PlayerProperty sums;
    for (const PlayerPtr& player : lineup.benchPlayers)
        if (player) sums += stagedBase(*player) * (withCondition ? conditionFactor(player->vit) : 1.0);
    // The bench counts for 30 percent: attributes of 50000 in total add 150.
    return rt::saturateToInt(truncatedSum(sums) / 100.0 * 0.3);
}

std::int32_t formationBonusPercent(const LineupInfo& lineup, std::span<const Attr> group) {
    const PlayerProperty ratios = lineup.formationRatios();
    double sum = 0;
    for (const Attr a : group) sum += ratios[a];
    // Always divides by three, so the group must have three attributes: ratios of 0.25, 0.5 and
    // 0.75 average 0.5, or 50 percent.
    return wholePercents(sum / 3);
}

}  // namespace korvale::FightCapacityUtil
