#include "server/features/Feature.h"

#include "shop.pb.h"

#include <algorithm>

// The transfer market: players who may be talked into coming, each at his own price.
namespace korvale::server {
namespace {

enum Status { Refused = -1, Open, Agreed };

constexpr std::int32_t offerCount = 6, refreshes = 10, refreshPrice = 20;
constexpr std::int32_t firstChance = 10, rise = 5, highestChance = 100;  // of somebody of grade S, in percent
constexpr std::int32_t gradeA = 4, gradeS = 5;
constexpr std::int64_t offended = 30 * 60 * 1000;  // so long he won't talk, in ms

// By star title.
std::int32_t highestPrice(const PlayerConfigInfo& player) {
    constexpr std::array ofS{600, 900, 1800, 4000, 8000};
    return player.quality == gradeS ? ofS[std::size_t(std::clamp(player.famous, 0, 4))] : 300;
}

void drawOffers(Game& game, wire::TransfeInfoRspMsg& market) {
    const bool best = game.succeeds(market.nowrate());
    std::vector<const PlayerConfigInfo*> players = PlayerConfig::instance().getOpenPlayers();
    std::ranges::shuffle(players, game.random);
    // At most one of grade S, and he stands first.
    std::ranges::stable_sort(players, std::greater{}, [](auto* player) { return player->quality == gradeS; });
    const auto others = std::ranges::find(players, gradeA, &PlayerConfigInfo::quality);
    players.erase(players.begin() + (best && others != players.begin() ? 1 : 0), others);
    market.clear_shop_info();
    for (std::int32_t i = 0; i < std::min(offerCount, std::int32_t(players.size())); ++i) {
        wire::TransfeShopMsg& offer = *market.add_shop_info();
        offer.set_grid(i + 1);
        offer.set_player_id(players[std::size_t(i)]->configId);
        offer.set_max_price(highestPrice(*players[std::size_t(i)]));
        offer.set_min_price(offer.max_price() / 2);
        offer.set_statu(Open);
        offer.set_cool_time(0);
    }
    if (best) market.set_nowrate(firstChance);
}

void reopen(Game& game, wire::TransfeInfoRspMsg& market) {
    for (wire::TransfeShopMsg& offer : *market.mutable_shop_info())
        if (offer.statu() == Refused && offer.cool_time() <= game.now()) {
            offer.set_statu(Open);
            offer.set_cool_time(0);
            offer.set_min_price(offer.max_price() / 2);
        }
}

const Feature transfers([](Replies& on) {
    on.start([](Game& game, Account&, wire::TransfeInfoRspMsg& market) {
        market.set_incrate(rise);
        market.set_nowrate(firstChance);
        market.set_gold(refreshPrice);
        market.set_refresh_count(refreshes);
        drawOffers(game, market);
    });
    on.newDay([](Game& game, Account& account) {
        auto& market = game.part<wire::TransfeInfoRspMsg>(account);
        market.set_refresh_count(refreshes);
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
        if (market.refresh_count() <= 0) throw Refusal{errors::BoughtAllToday};
        Belongings(visit).pay(goods::Diamonds, market.gold());
        answer.set_gold(market.gold());
        market.set_refresh_count(market.refresh_count() - 1);
        market.set_nowrate(std::min(highestChance, market.nowrate() + rise));
        drawOffers(visit.game, market);
        visit.push(market);
    });

    // Half of the highest price convinces one in three, all of it everybody.
    on.request([](Visit& visit, const wire::TransfeOfferReqMsg& request, wire::TransfeOfferRspMsg& answer) {
        auto& market = visit.part<wire::TransfeInfoRspMsg>();
        reopen(visit.game, market);
        auto& offers = *market.mutable_shop_info();
        const auto offer = std::ranges::find(offers, request.grid(), &wire::TransfeShopMsg::grid);
        if (offer == offers.end()) throw Refusal{errors::NoSuchThing};
        if (offer->statu() != Open) throw Refusal{errors::NotOpenYet};
        const std::int32_t lowest = offer->min_price(), highest = offer->max_price(), gold = request.gold();
        if (gold < lowest || gold > highest) throw Refusal{errors::Fault};
        Belongings own(visit);
        if (own.count(goods::TransferGold) < gold) own.pay(goods::TransferGold, gold);  // says what is missing
        own.requireRoom(GoodsKind::Player);
        answer.set_grid(offer->grid());
        answer.set_gold(gold);
        offer->set_min_price(gold);
        constexpr int least = 34;
        if (visit.game.succeeds(least + (100 - least) * (gold - lowest) / std::max(1, highest - lowest))) {
            own.pay(goods::TransferGold, gold);
            own.gain(offer->player_id(), 1, ObtainSource::TRANSFER_SHOP);
            offer->set_statu(Agreed);
            answer.set_cool_time(0);
        } else {
            offer->set_statu(Refused);
            offer->set_cool_time(visit.game.now() + offended);
            answer.set_cool_time(offer->cool_time());
        }
    });
});

}  // namespace
}  // namespace korvale::server
