/*
 * Keeps one market per account with up to six players to bid for. Each draw replaces all offers
 * and rolls for a player of quality S with a chance that grows by refreshing and falls back after
 * a successful roll. A bid is decided by chance: success closes the offer, a refusal blocks it for
 * a while. Both reading the market and bidding go through marketNow, which reopens offers whose
 * waiting time has passed.
 */
#include "data/league/TransferData.h"
#include "data/user/ServerClock.h"
#include "server/features/Feature.h"

#include "shop.pb.h"

#include <algorithm>
#include <array>

// The transfer market, where managers bid for players.
namespace korvale::server {
namespace {

using Market = wire::TransfeInfoRspMsg;

constexpr std::int32_t offerCount = 6, refreshes = 10, refreshPrice = 20;
constexpr std::int32_t firstChance = 10, rise = 5, highestChance = 100;  // percent, of an offer with quality S
constexpr std::int64_t refusalTime = 30 * ServerClock::minute;           // after a refused bid
constexpr std::int32_t minSuccess = 34;                                  // percent, at the lowest bid

// The highest bid depends on the star title.
std::int32_t highestPrice(const PlayerConfigInfo& player) {
    // Indexed by `famous`, clamped so that values outside the table use its ends: 2 gives 1800 and
    // 7 gives 8000. Other qualities cost at most 300.
    constexpr std::array ofS{600, 900, 1800, 4000, 8000};
    return player.quality == quality::golden ? ofS[std::size_t(std::clamp(player.famous, 0, 4))] : 300;
}

// Shuffling before the stable sort puts the golden players first while both groups stay in random
// order.
void drawPlayers(Game& game, Market& market) {
    const bool best = game.succeeds(market.nowrate());
    std::vector<const PlayerConfigInfo*> players = PlayerConfig::instance().getOpenPlayers();
    std::ranges::shuffle(players, game.random);
    // At most one player of quality S, in the first position.
    std::ranges::stable_sort(players, std::greater{}, [](auto* player) { return player->quality == quality::golden; });
    // Erases the golden players before the first purple one, except the first if the roll
    // succeeded: S1 S2 S3 P1 P2 becomes S1 P1 P2, or P1 P2 without luck. If a purple player
    // already leads, nothing may be kept back, as the range to erase would end before its start.
    const auto others = std::ranges::find(players, quality::purple, &PlayerConfigInfo::quality);
    players.erase(players.begin() + (best && others != players.begin() ? 1 : 0), others);
    market.clear_shop_info();
    for (std::int32_t i = 0; i < std::min(offerCount, std::int32_t(players.size())); ++i) {
        wire::TransfeShopMsg& offer = *market.add_shop_info();
        // Grids count from 1; a bid names its offer by this number.
        offer.set_grid(i + 1);
        offer.set_player_id(players[std::size_t(i)]->configId);
        offer.set_max_price(highestPrice(*players[std::size_t(i)]));
        offer.set_min_price(offer.max_price() / 2);
        offer.set_statu(TransferData::Open);
        offer.set_cool_time(0);
    }
    // Only a successful roll resets the chance; otherwise it keeps what earlier refreshes added.
    if (best) market.set_nowrate(firstChance);
}

// The market with updated states: reopens offers after `refusalTime`.
Market& marketNow(RequestContext& context) {
    auto& market = context.part<Market>();
    for (wire::TransfeShopMsg& offer : *market.mutable_shop_info())
        if (offer.statu() == TransferData::Refused && offer.cool_time() <= context.game.now()) {
            offer.set_statu(TransferData::Open);
            offer.set_cool_time(0);
            // A refused bid was stored as the lowest price, so the original half must be restored.
            offer.set_min_price(offer.max_price() / 2);
        }
    return market;
}

// The chance has to be set before the draw, which rolls with it.
void beginMarket(Game& game, Account&, Market& market) {
    market.set_incrate(rise);
    market.set_nowrate(firstChance);
    market.set_gold(refreshPrice);
    market.set_refresh_count(refreshes);
    drawPlayers(game, market);
}

// Leaves the success chance as it is, so increases from earlier days still count in this draw.
void renewMarket(Game& game, Account& account) {
    auto& market = game.part<Market>(account);
    market.set_refresh_count(refreshes);
    drawPlayers(game, market);
}

// The new offers are pushed after the answer.
void refreshMarket(RequestContext& context, const wire::TransfeRefreshReqMsg&, wire::TransfeRefreshRspMsg& answer) {
    auto& market = context.part<Market>();
    if (market.refresh_count() <= 0) throw Refusal{errors::BoughtAllToday};
    Inventory(context).pay(goods::Diamonds, market.gold());
    answer.set_gold(market.gold());
    market.set_refresh_count(market.refresh_count() - 1);
    // Raised before the draw, so the paid refresh itself benefits: the first one rolls with 15 %
    // instead of 10 %.
    market.set_nowrate(std::min(highestChance, market.nowrate() + rise));
    drawPlayers(context.game, market);
    context.push(market);
}

// The success rate rises from `minSuccess` at the lowest bid to 100 % at the highest.
bool convinces(Game& game, const wire::TransfeShopMsg& offer, std::int32_t gold) {
    // The span is at least 1 to avoid a division by zero when both prices are equal.
    const std::int32_t lowest = offer.min_price(), span = std::max(1, offer.max_price() - lowest);
    // For prices from 300 to 600, a bid of 450 gives 34 + 66 * 150 / 300 = 67 %.
    return game.succeeds(minSuccess + (100 - minSuccess) * (gold - lowest) / span);
}

void bid(RequestContext& context, const wire::TransfeOfferReqMsg& request, wire::TransfeOfferRspMsg& answer) {
    auto& offers = *marketNow(context).mutable_shop_info();
    const auto offer = std::ranges::find(offers, request.grid(), &wire::TransfeShopMsg::grid);
    if (offer == offers.end()) throw Refusal{errors::NoSuchThing};
    if (offer->statu() == TransferData::Agreed) throw Refusal{errors::SignedAlready};
    if (offer->statu() == TransferData::Refused) throw Refusal{errors::StillOffended};
    const std::int32_t gold = request.gold();
    if (gold < offer->min_price() || gold > offer->max_price()) throw Refusal{errors::PriceOutOfRange};
    Inventory own(context);
    // Gold and room are checked before the roll, so a successful bid can be completed. A refused
    // bid costs no gold.
    if (own.count(goods::TransferGold) < gold) throw Refusal{errors::NoTransferGold};
    own.requireRoom(GoodsKind::Player);
    if (convinces(context.game, *offer, gold)) {
        own.pay(goods::TransferGold, gold);
        own.gain(offer->player_id(), 1, ObtainSource::TRANSFER_SHOP);
        offer->set_statu(TransferData::Agreed);
    } else {
        offer->set_statu(TransferData::Refused);
        offer->set_cool_time(context.game.now() + refusalTime);
    }
    // Stores the bid in either case; no further bid is taken until the offer is open again.
    offer->set_min_price(gold);
    answer.set_grid(offer->grid());
    answer.set_gold(gold);
    // Still 0 after an agreement, since open offers have no waiting time.
    answer.set_cool_time(offer->cool_time());
}

const Feature transfers([](HandlerRegistry& on) {
    on.start(beginMarket);
    on.newDay(renewMarket);
    on.request(
        [](RequestContext& context, const wire::TransfeInfoReqMsg&, Market& answer) { answer = marketNow(context); });
    on.request(refreshMarket);
    on.request(bid);
});

}  // namespace
}  // namespace korvale::server
