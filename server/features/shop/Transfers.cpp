#include "server/features/Feature.h"

#include "shop.pb.h"

#include <algorithm>

// The transfer market: players who may be talked into coming, each at his own price.
namespace korvale::server {
namespace {

enum Status { kRefused = -1, kOpen, kAgreed };

constexpr std::int32_t kOffers = 6, kRefreshes = 10, kRefreshPrice = 20;
constexpr std::int32_t kFirstChance = 10, kRise = 5, kHighest = 100;  // of somebody of grade S, in percent
constexpr std::int32_t kGradeA = 4, kGradeS = 5;
constexpr std::int64_t kOffended = 30 * 60 * 1000;  // so long he won't talk, in ms

// By star title.
std::int32_t highestPrice(const PlayerConfigInfo& player) {
    constexpr std::array kOfS{600, 900, 1800, 4000, 8000};
    return player.quality == kGradeS ? kOfS[std::size_t(std::clamp(player.famous, 0, 4))] : 300;
}

void drawOffers(Game& game, wire::TransfeInfoRspMsg& market) {
    const bool best = game.succeeds(market.nowrate());
    std::vector<const PlayerConfigInfo*> players = PlayerConfig::instance().getOpenPlayers();
    std::ranges::shuffle(players, game.random);
    // At most one of grade S, and he stands first.
    std::ranges::stable_sort(players, std::greater{}, [](auto* player) { return player->quality == kGradeS; });
    const auto others = std::ranges::find(players, kGradeA, &PlayerConfigInfo::quality);
    players.erase(players.begin() + (best && others != players.begin() ? 1 : 0), others);
    market.clear_shop_info();
    for (std::int32_t i = 0; i < std::min(kOffers, std::int32_t(players.size())); ++i) {
        wire::TransfeShopMsg& offer = *market.add_shop_info();
        offer.set_grid(i + 1);
        offer.set_player_id(players[std::size_t(i)]->configId);
        offer.set_max_price(highestPrice(*players[std::size_t(i)]));
        offer.set_min_price(offer.max_price() / 2);
        offer.set_statu(kOpen);
        offer.set_cool_time(0);
    }
    if (best) market.set_nowrate(kFirstChance);
}

void reopen(Game& game, wire::TransfeInfoRspMsg& market) {
    for (wire::TransfeShopMsg& offer : *market.mutable_shop_info())
        if (offer.statu() == kRefused && offer.cool_time() <= game.now()) {
            offer.set_statu(kOpen);
            offer.set_cool_time(0);
            offer.set_min_price(offer.max_price() / 2);
        }
}

const Feature transfers([](Replies& on) {
    on.start([](Game& game, Account&, wire::TransfeInfoRspMsg& market) {
        market.set_incrate(kRise);
        market.set_nowrate(kFirstChance);
        market.set_gold(kRefreshPrice);
        market.set_refresh_count(kRefreshes);
        drawOffers(game, market);
    });
    on.newDay([](Game& game, Account& account) {
        auto& market = game.part<wire::TransfeInfoRspMsg>(account);
        market.set_refresh_count(kRefreshes);
        drawOffers(game, market);
    });

    on.request([](Visit& visit, const wire::TransfeInfoReqMsg&, wire::TransfeInfoRspMsg& answer) {
        auto& market = visit.part<wire::TransfeInfoRspMsg>();
        reopen(visit.game, market);
        answer = market;
    });
    // The new offers come right behind the answer.
    on.request([](Visit& visit, const wire::TransfeRefreshReqMsg&, wire::TransfeRefreshRspMsg& answer) {
        auto& market = visit.part<wire::TransfeInfoRspMsg>();
        if (market.refresh_count() <= 0) throw Refusal{kBoughtAllToday};
        Belongings(visit).pay(goods::Diamonds, market.gold());
        answer.set_gold(market.gold());
        market.set_refresh_count(market.refresh_count() - 1);
        market.set_nowrate(std::min(kHighest, market.nowrate() + kRise));
        drawOffers(visit.game, market);
        visit.push(market);
    });

    // Half of the highest price convinces one in three, all of it everybody.
    on.request([](Visit& visit, const wire::TransfeOfferReqMsg& request, wire::TransfeOfferRspMsg& answer) {
        auto& market = visit.part<wire::TransfeInfoRspMsg>();
        reopen(visit.game, market);
        auto& offers = *market.mutable_shop_info();
        const auto offer = std::ranges::find(offers, request.grid(), &wire::TransfeShopMsg::grid);
        if (offer == offers.end()) throw Refusal{kNoSuchThing};
        if (offer->statu() != kOpen) throw Refusal{kNotOpenYet};
        const std::int32_t lowest = offer->min_price(), highest = offer->max_price(), gold = request.gold();
        if (gold < lowest || gold > highest) throw Refusal{kFault};
        Belongings own(visit);
        if (own.count(goods::TransferGold) < gold) own.pay(goods::TransferGold, gold);  // says what is missing
        own.requireRoom(GoodsKind::Player);
        answer.set_grid(offer->grid());
        answer.set_gold(gold);
        offer->set_min_price(gold);
        constexpr int kLeast = 34;
        if (visit.game.succeeds(kLeast + (100 - kLeast) * (gold - lowest) / std::max(1, highest - lowest))) {
            own.pay(goods::TransferGold, gold);
            own.gain(offer->player_id(), 1, ObtainSource::TRANSFER_SHOP);
            offer->set_statu(kAgreed);
            answer.set_cool_time(0);
        } else {
            offer->set_statu(kRefused);
            offer->set_cool_time(visit.game.now() + kOffended);
            answer.set_cool_time(offer->cool_time());
        }
    });
});

}  // namespace
}  // namespace korvale::server
