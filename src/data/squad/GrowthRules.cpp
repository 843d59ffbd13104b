/*
 * Works out what a player upgrade costs, what blocks it, which cards can pay for it and how the
 * player looks afterwards. The answers come from the passed player and the config tables; only
 * materials() reads the club's cards, through FormationData. Nothing here changes the club:
 * grown() returns a copy, so it can serve as a preview. needs() and grown() don't consult
 * obstacle(), so a caller has to ask that first.
 */
#include "data/squad/GrowthRules.h"

#include "data/ErrorCodes.h"
#include "data/squad/FormationData.h"
#include "runtime/base/Numbers.h"

#include <algorithm>

namespace korvale::GrowthRules {
namespace {

const PlayerConfig& rules() {
    return PlayerConfig::instance();
}

// obstacle() sets this against the player's current cap, maxLv(), to tell a cap that a higher
// stage can still raise from the final one.
std::int32_t highestLevel(const PlayerInfo& player) {
    return rules().getMaxLevel(player.config.quality, -1);
}

}  // namespace

Needs needs(GrowthStep step, const PlayerInfo& player) {
    const std::int32_t quality = player.config.quality, famous = player.config.famous;
    switch (step) {
        case GrowthStep::Level:
            // Empty needs don't mean that a level-up is free: its price depends on the chosen
            // cards and comes from expOf().
            return {};
        case GrowthStep::Star: {
            // Looked up by the star the player has now: with star 2 he pays the entry for 2, and
            // grown() makes him 3.
            const StepCost cost = rules().getStarCost(quality, player.star);
            return {.starCards = cost.items, .players = cost.cards};
        }
        case GrowthStep::Stage: {
            const StepCost cost = rules().getStageCost(quality, player.stage);
            return {.stageCards = cost.items, .players = cost.cards};
        }
        case GrowthStep::Evolve: {
            const EvolveCost cost = rules().getEvolveCost(quality, famous);
            return {.stageCards = cost.stageCount, .players = cost.playerCount, .euro = cost.euro};
        }
        case GrowthStep::Surmount: {
            const SurmountCost cost = rules().getSurmountCost(quality, player.evolve, famous);
            return {.starCards = cost.starCount, .stageCards = cost.stageCount, .euro = cost.euro};
        }
    }
    return {};
}

Obstacle obstacle(GrowthStep step, const PlayerInfo& player) {
    const std::int32_t quality = player.config.quality, level = player.lv(), top = highestLevel(player);
    struct Check {
        GrowthStep step;
        bool stops;
        Obstacle obstacle;
    };
    using enum GrowthStep;
    using errors::AtTheTop, errors::NotEarnedYet;
    // The order counts, as the first matching row wins. With a current cap of 40 and a final one
    // of 100, a player at level 40 fails the first Level row and gets the second; at level 100
    // with cap 100 both match and the first must win. The conditions of all rows are computed
    // whatever the step is, so they have to be valid for every player.
    const Check checks[]{
        {Level, level >= player.maxLv() && level >= top, {AtTheTop, "球员已达最大等级，无法继续升级"}},
        {Level, level >= player.maxLv(), {AtTheTop, "球员已达当前最大等级，您可以提升球员品阶后再进行升级"}},
        {Star, quality < quality::purple, {AtTheTop, "白/绿/蓝色球员无法升星"}},
        {Star, player.star >= PlayerConfig::getMaxStar(), {AtTheTop, "球员已达最大星级，无法继续升星"}},
        {Stage, quality < quality::purple, {AtTheTop, "白/绿/蓝色球员无法升阶"}},
        {Stage, player.maxLv() == top, {AtTheTop, "球员已达最大品阶，无法继续升阶"}},
        {Stage, level < player.maxLv(), {NotEarnedYet, "球员达到当前最大等级后才能升阶"}},
        {Evolve, quality < quality::golden, {NotEarnedYet, "只有金色球员能进行进化！"}},
        {Evolve,
         level < rules().getEvolveCost(quality, player.config.famous).level,
         {NotEarnedYet, "球员未达到101级，无法进化！"}},
        {Evolve, player.star < PlayerConfig::getMaxStar(), {NotEarnedYet, "球员未满5星，无法进化！"}},
        {Surmount, player.evolve >= maxEvolve, {AtTheTop, "球员达到最大突破，无法继续突破"}},
    };
    const auto found = std::ranges::find_if(checks, [&](const Check& c) { return c.step == step && c.stops; });
    return found == std::end(checks) ? Obstacle{} : found->obstacle;
}

// An upgraded card can't be used as material.
bool canBeGiven(GrowthStep step, const PlayerInfo& card, const PlayerInfo& player) {
    // The id test keeps the player from paying for himself, since he matches his own srcID,
    // quality and famous. A raised level doesn't rule a card out.
    if (card.star > 0 || card.stage > 0 || card.id == player.id) return false;
    switch (step) {
        case GrowthStep::Level:
            return card.config.quality >= quality::firstCard && !card.isUniversal();
        case GrowthStep::Star:
            return card.srcID == player.srcID;
        case GrowthStep::Stage:
        case GrowthStep::Evolve:
            return card.config.quality == player.config.quality && card.config.famous == player.config.famous;
        case GrowthStep::Surmount:
            break;
    }
    return false;
}

std::vector<PlayerPtr> materials(GrowthStep step, const PlayerInfo& target) {
    FormationData& squad = FormationData::instance();
    // Needed although canBeGiven() refuses every card for Surmount: the universal cards are added
    // below without that test.
    if (step == GrowthStep::Surmount) return {};
    const auto unfit = [&](const PlayerPtr& card) { return !canBeGiven(step, *card, target); };
    if (step == GrowthStep::Level) {
        std::vector<PlayerPtr> cards = squad.expCards();
        std::erase_if(cards, unfit);
        std::ranges::stable_sort(cards, {}, [](const PlayerPtr& card) { return card->config.quality; });
        return cards;
    }

    std::vector<PlayerPtr> players = squad.sparePlayers();
    std::erase_if(players, unfit);
    // Lowest level first, so that the least trained players are offered first; equal levels keep
    // the club's order.
    std::ranges::stable_sort(players, {}, [](const PlayerPtr& player) { return player->lv(); });
    // These cards skip canBeGiven() and rely on the quality and famous passed here. Star leaves
    // them out because it needs copies with the same srcID.
    if (step != GrowthStep::Star) {
        const auto universal = squad.expCardsFor(target.config.quality, target.config.famous);
        players.insert(players.begin(), universal.begin(), universal.end());
    }
    return players;
}

std::int32_t expOf(std::span<const PlayerPtr> cards) {
    // The sum stays at the largest value on overflow instead of turning negative; no cards give 0.
    std::int32_t sum = 0;
    for (const PlayerPtr& card : cards)
        sum = rt::saturatingAdd(sum, rules().getCardExp(card->config.quality, card->lv()));
    return sum;
}

PlayerInfo grown(GrowthStep step, PlayerInfo player, std::int32_t exp) {
    switch (step) {
        case GrowthStep::Level:
            player.rawExp = rt::saturatingAdd(player.rawExp, exp);
            break;
        case GrowthStep::Star:
            ++player.star;
            break;
        case GrowthStep::Stage:
            ++player.stage;
            break;
        case GrowthStep::Evolve:
        // Both steps raise the same counter. obstacle() stops Surmount at maxEvolve, so the last
        // one leads from 5 to 6.
        case GrowthStep::Surmount:
            ++player.evolve;
            break;
    }
    return player;
}

}  // namespace korvale::GrowthRules
