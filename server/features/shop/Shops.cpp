#include "server/features/Feature.h"
#include "server/rules/Limits.h"

#include "shop.pb.h"

#include <algorithm>
#include <array>

// The shops. Their goods change at midnight, in some of them also on demand.
namespace korvale::server {
namespace {

constexpr std::int32_t recommended = 1, limited = 4;    // marks
constexpr std::int32_t market = 8, paidRefreshes = 20;  // the player market, and what it refreshes for diamonds a day

struct Offer {
    std::int32_t item, count, currency, price;
    std::int32_t limit = 0;            // a day; 0: none
    std::int32_t rise = 0, rises = 0;  // of the price, with each purchase, and how often
    std::int32_t mark = 0;
};

constexpr Offer normal[] = {{goods::LargeEnergyDrink, 1, goods::Diamonds, 30, 3},
                            {goods::NormalScoutCard, 5, goods::Euro, 20000, 5},
                            {goods::SeniorScoutCard, 1, goods::Diamonds, 70, 0, 0, 0, recommended},
                            {goods::SuperScoutCard, 1, goods::Diamonds, 250, 2},
                            {goods::StarCard, 5, goods::Euro, 30000, 5},
                            {goods::StarCard, 20, goods::Diamonds, 90},
                            {goods::StageCard, 5, goods::Euro, 40000, 5},
                            {goods::StageCard, 20, goods::Diamonds, 110},
                            {goods::UniversalChip, 10, goods::Diamonds, 60, 3, 0, 0, recommended},
                            {goods::FormationPlan, 3, goods::Euro, 15000, 10},
                            {goods::TrainingBook, 10, goods::Euro, 12000, 10},
                            {goods::TacticsBook, 10, goods::Euro, 12000, 10},
                            {goods::EquipScrap, 50, goods::Euro, 25000, 3},
                            {goods::SmallExpCard, 3, goods::Euro, 8000, 5},
                            {goods::MediumExpCard, 2, goods::Euro, 18000, 5},
                            {goods::LargeExpCard, 1, goods::Diamonds, 45, 3}};
constexpr Offer tools[] = {{goods::EnergyDrink, 1, goods::Diamonds, 10, 10, 5, 4},
                           {goods::StaminaGel, 1, goods::Diamonds, 10, 10, 5, 4},
                           {goods::EuroPurse, 1, goods::Diamonds, 5},
                           {goods::EuroChest, 1, goods::Diamonds, 18, 0, 0, 0, recommended},
                           {goods::BronzeEquipBox, 1, goods::Euro, 60000, 5},
                           {goods::GoldenEquipBox, 1, goods::Diamonds, 160, 5},
                           {goods::ChestKey, 1, goods::Diamonds, 50},
                           {goods::LadderDareTicket, 1, goods::Diamonds, 20, 5, 10, 4},
                           {goods::FormationPlan, 1, goods::Diamonds, 20},
                           {goods::TacticsBook, 10, goods::Diamonds, 40}};
constexpr Offer ladderLow[] = {{goods::EuroPurse, 1, goods::LadderScore, 50},
                               {goods::StarCard, 5, goods::LadderScore, 200, 10},
                               {goods::TrainingBook, 10, goods::LadderScore, 150, 10},
                               {goods::SmallExpCard, 2, goods::LadderScore, 120, 10},
                               {goods::BronzeEquipBox, 1, goods::LadderScore, 400, 1, 0, 0, limited}};
constexpr Offer ladderMedium[] = {{goods::StageCard, 10, goods::LadderScore, 500, 10},
                                  {goods::TacticsBook, 20, goods::LadderScore, 400, 10},
                                  {goods::UniversalChip, 10, goods::LadderScore, 600, 5},
                                  {goods::MediumExpCard, 3, goods::LadderScore, 500, 10},
                                  {goods::GoldenEquipBox, 1, goods::LadderScore, 1500, 1, 0, 0, limited}};
constexpr Offer ladderHigh[] = {{goods::SuperScoutCard, 1, goods::LadderScore, 1500, 5},
                                {goods::SilverSeal, 2, goods::LadderScore, 1200, 5},
                                {goods::GoldenSeal, 1, goods::LadderScore, 2000, 5},
                                {goods::SuperExpCard, 1, goods::LadderScore, 2500, 3},
                                {goods::LockedEquipBox, 1, goods::LadderScore, 3000, 1, 0, 0, limited}};
constexpr Offer clubShop[] = {{goods::StarCard, 10, goods::UnionContribution, 300, 10},
                              {goods::StageCard, 10, goods::UnionContribution, 400, 10},
                              {goods::SeniorScoutCard, 1, goods::UnionContribution, 500, 5},
                              {goods::UniversalChip, 5, goods::UnionContribution, 400, 5},
                              {goods::FormationPlan, 5, goods::UnionContribution, 300, 10},
                              {goods::GoldenEquipBox, 1, goods::UnionContribution, 2000, 1, 0, 0, limited}};

// By type. Where fewer are shown than there are, chance chooses.
struct Shop {
    std::span<const Offer> offers;
    std::size_t shown;
    std::int32_t refresh;  // diamonds; 0: not on demand
    std::int32_t source;
};
const std::array<Shop, 9> allShops{Shop{normal, 10, 20, ObtainSource::COMMON_SHOP},
                                   Shop{{}, 0, 0, ObtainSource::SCOUT_SCORE_REDEEM},
                                   Shop{{}, 0, 0, 0},
                                   Shop{ladderLow, 99, 0, ObtainSource::TIANTI_SHOP_EXCHANGE},
                                   Shop{ladderMedium, 99, 0, ObtainSource::TIANTI_SHOP_EXCHANGE},
                                   Shop{ladderHigh, 99, 0, ObtainSource::TIANTI_SHOP_EXCHANGE},
                                   Shop{clubShop, 99, 0, ObtainSource::LEAGUE_SHOP_EXCHANGE},
                                   Shop{tools, 99, 0, ObtainSource::TOOL_SHOP},
                                   Shop{{}, 0, 20, ObtainSource::TRANSFER_SHOP}};

template <class Fits>
std::int32_t anyPlayer(Game& game, Fits fits) {
    std::vector<std::int32_t> ids;
    for (const PlayerConfigInfo& player : PlayerConfig::instance().players())
        if (player.open && fits(player)) ids.push_back(player.configId);
    if (ids.empty()) throw Refusal{errors::NoSuchPlayer};
    return ids[game.random() % ids.size()];
}

// Pieces, and behind them one star of each title.
std::vector<Offer> scoutOffers(Game& game) {
    std::vector<Offer> offers{{goods::SeniorScoutCard, 1, goods::ScoutScore, 500}};
    for (const auto& [title, price] : {std::pair(2, 18000), std::pair(3, 68000), std::pair(4, 136000)})
        offers.push_back({anyPlayer(game, [&](const PlayerConfigInfo& p) { return p.famous == title; }), 1,
                          goods::ScoutScore, price, 1});
    offers.push_back({goods::UniversalChip, 5, goods::ScoutScore, 1000});
    return offers;
}

std::vector<Offer> marketOffers(Game& game) {
    constexpr std::array<std::int32_t, 6> prices{0, 0, 300, 900, 3000, 12000};
    std::vector<Offer> offers;
    for (const std::int32_t quality : {5, 4, 4, 4, 3, 3, 3, 2, 2}) {
        const std::int32_t player = anyPlayer(game, [&](const PlayerConfigInfo& p) { return p.quality == quality; });
        const ChipConfigInfo* pieces = ChipConfig::instance().getChipByPlayer(player);
        const std::int32_t price = prices[std::size_t(quality)];
        if (pieces && game.random() % 2)
            offers.push_back({pieces->srcID, 10, goods::ContractGold, price * 10 / pieces->compoundCount, 3});
        else
            offers.push_back({player, 1, goods::ContractGold, price, 1});
    }
    return offers;
}

void stock(Game& game, wire::ShopListRspMsg& list, std::int32_t type) {
    const Shop& shop = allShops[std::size_t(type)];
    std::vector<Offer> offers(shop.offers.begin(), shop.offers.end());
    if (type == market) offers = marketOffers(game);
    if (type == 1) offers = scoutOffers(game);
    if (offers.size() > shop.shown && shop.shown > 0) {
        std::shuffle(offers.begin(), offers.end(), game.random);
        offers.resize(shop.shown);
    }
    list.Clear();
    list.set_shop_type(type);
    list.set_refresh_gold(shop.refresh);
    list.set_next_time(beginningOf(game.today() + 1));
    for (const Offer& offer : offers) {
        wire::ShopMsg& entry = *list.add_shops();
        entry.set_shop_id(list.shops_size());
        entry.set_item_id(offer.item);
        entry.set_item_count(offer.count);
        entry.set_sell_type(offer.currency);
        entry.set_price(offer.price);
        entry.set_price_inc(offer.rise);
        entry.set_price_max(offer.price + offer.rise * offer.rises);
        entry.set_max_buy_count(offer.limit);
        entry.set_now_buy_count(0);
        entry.set_shop_status(offer.mark);
    }
}

wire::ShopListRspMsg& shopOf(Visit& visit, std::int32_t type) {
    if (type < 0 || type >= int(allShops.size()) || allShops[std::size_t(type)].source == 0)
        throw Refusal{errors::NoSuchThing};
    auto& list = visit.part<wire::ShopListRspMsg>(type);
    if (list.shops().empty() || list.next_time() <= visit.game.now()) stock(visit.game, list, type);
    return list;
}

std::int32_t priceOf(const wire::ShopMsg& offer, std::int32_t count) {
    return RisingPrice{offer.price(), offer.price_inc(), offer.price_max()}.total(offer.now_buy_count(), count);
}

const Feature shops([](Replies& on) {
    on.newDay([](Game& game, Account& account) {
        auto& state = game.part<wire::EnterGameRspMsg>(account);
        if (state.limits_size() > 1) state.set_limits(1, paidRefreshes);
    });
    on.request([](Visit& visit, const wire::GetShopReqMsg& request, wire::ShopListRspMsg& answer) {
        answer = shopOf(visit, request.shop_type());
    });
    on.request([](Visit& visit, const wire::BuyShopReqMsg& request, wire::BuyShopRspMsg&) {
        constexpr std::int32_t most = 99;  // at once
        const std::int64_t renewal = visit.part<wire::ShopListRspMsg>(request.shop_type()).next_time();
        auto& offers = *shopOf(visit, request.shop_type()).mutable_shops();
        if (renewal != 0 && renewal <= visit.game.now())
            throw Refusal{errors::ShopHasMoved};  // the buyer saw the old list
        const auto offer = std::ranges::find(offers, request.shop_id(), &wire::ShopMsg::shop_id);
        if (offer == offers.end()) throw Refusal{errors::ShopHasMoved};
        const std::int32_t count = request.item_count();
        const std::int32_t left = offer->max_buy_count() ? offer->max_buy_count() - offer->now_buy_count() : most;
        if (count < 1 || count > left) throw Refusal{errors::SoldOut};
        Belongings own(visit);
        own.requireRoom(kindOf(offer->item_id()));
        own.pay(offer->sell_type(), priceOf(*offer, count));
        offer->set_now_buy_count(offer->now_buy_count() + count);
        own.gain(offer->item_id(), offer->item_count() * count, allShops[std::size_t(request.shop_type())].source);
    });
    on.request([](Visit& visit, const wire::RefreshShopReqMsg& request, wire::RefreshShopRspMsg& answer) {
        auto& list = shopOf(visit, request.shop_type());
        std::int32_t price = list.refresh_gold();
        if (price == 0) throw Refusal{errors::Fault};
        if (request.shop_type() == market) {
            auto& state = visit.part<wire::EnterGameRspMsg>();
            const int used = state.limits(0) > 0 ? 0 : 1;  // free ones go first
            if (state.limits(used) <= 0) throw Refusal{errors::BoughtAllToday};
            state.set_limits(used, state.limits(used) - 1);
            if (used == 0) price = 0;
        }
        Belongings(visit).pay(goods::Diamonds, price);
        answer.set_type(request.shop_type());
        answer.set_refresh_gold(price);
        stock(visit.game, list, request.shop_type());
        visit.push(list);
    });
});

}  // namespace
}  // namespace korvale::server
