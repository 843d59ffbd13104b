/*
 * Adds up the goods returned for recycled players and gear, and for players who are reset. The
 * functions for recycling add to the caller's Yield, so one list can collect many items, while
 * retrained() starts a new one. A missing price row adds nothing and isn't an error.
 */
#include "data/squad/RecycleRules.h"

#include "data/GameDefine.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/goods/EquipConfig.h"
#include "data/tables/goods/RecycleConfig.h"
#include "data/tables/squad/PlayerConfig.h"

#include <algorithm>
#include <array>
#include <functional>
#include <numeric>

namespace korvale::RecycleRules {

// Counts of zero or less are dropped, so callers can pass any result. A count must fit into 32
// bits.
void Yield::add(std::int32_t goods, std::int64_t count) {
    if (count > 0) goods_ = mergeGoods(std::move(goods_), std::array{GoodsInfo(goods, std::uint32_t(count))});
}

// Uses as few cards as possible, because each is a record of its own. The remainder is lost.
void Yield::addExp(std::int32_t exp) {
    const auto ids = PlayerConfig::getExpCardIds();
    const auto values = PlayerConfig::instance().getExpCardValues();
    std::array<std::size_t, ids.size()> largestFirst{};
    std::iota(largestFirst.begin(), largestFirst.end(), std::size_t(0));
    // Sorts indexes instead of values, so that each value stays paired with its card id.
    std::ranges::stable_sort(largestFirst, std::ranges::greater(), [&](std::size_t i) { return values[i]; });
    std::int32_t rest = exp;
    for (const std::size_t i : largestFirst) {
        // Guards the division below against a value of zero.
        if (values[i] <= 0) continue;
        // With card values of 1000, 100 and 10, 2345 experience gives 2, 3 and 4 cards, and 5
        // points are lost.
        add(ids[i], rest / values[i]);
        rest %= values[i];
    }
    // The euro cover the whole experience, including the lost remainder, at the rate that
    // PlayerGrowth::take() charges.
    add(goods::Euro, exp);
}

void addRecycledPlayer(Yield& yield, const PlayerConfigInfo& player) {
    const RecyclePrice* price = RecycleConfig::instance().getRecycle(GoodsKind::Player, player.quality, player.famous);
    if (price) yield.add(price->goodsId, price->count);
}

void addRecycledPiece(Yield& yield, GoodsKind kind, std::int32_t srcID, std::int32_t level) {
    const EquipConfigInfo* equip = EquipConfig::instance().getConfig(srcID);
    const AdCardVo* card = AdCardConfig::instance().getAdCard(srcID);
    // The id is looked up in both tables; the one that has it gives the quality, and an unknown id
    // counts as quality 0.
    const std::int32_t quality = equip ? equip->quality : card ? card->quality : 0;
    if (const RecyclePrice* price = RecycleConfig::instance().getRecycle(kind, quality))
        yield.add(price->goodsId, price->count);
    // What was spent on the piece is returned even if there is no price for it.
    for (const GoodsInfo& spent : EquipStrengthenConfig::instance().getSpentGoods(srcID, level, 0))
        yield.add(spent.srcID, spent.num);
}

Yield retrained(const PlayerConfigInfo& player, Growth growth) {
    const PlayerConfig& rules = PlayerConfig::instance();
    const StepCost stages = rules.getStageTotalCosts(player.quality, growth.stage);
    const StepCost stars = rules.getStarTotalCosts(player.quality, growth.star);
    Yield yield;
    yield.addExp(growth.exp);
    yield.add(goods::StageCard, stages.items);
    // `famous` serves as an index and is limited to 0 to 4, so a value of 6 takes the last of
    // these cards.
    yield.add(GameDefine::PLAYER_UNIFY_CARDS[std::size_t(std::clamp(player.famous, 0, 4))], stages.cards);
    yield.add(goods::StarCard, stars.items);
    // The cards used for stars come back as cards of the player himself.
    yield.add(player.configId, stars.cards);
    return yield;
}

// Only the rows of the reached stage and star count, not those below: 50 for stage 2 and 80 for
// star 3 make 130.
std::int32_t retrainPrice(const PlayerConfigInfo& player, Growth growth) {
    const RecycleConfig& prices = RecycleConfig::instance();
    std::int32_t sum = 0;
    if (growth.stage > 0)
        if (const auto* price = prices.getRebornStage(player.quality, player.famous, growth.stage)) sum += price->count;
    if (growth.star > 0)
        if (const auto* price = prices.getRebornStar(player.quality, player.famous, growth.star)) sum += price->count;
    return sum;
}

}  // namespace korvale::RecycleRules
