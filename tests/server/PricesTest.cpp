/*
 * Gathers ways to turn one kind of goods into another and checks that their prices agree. SetUp
 * fills `trades` from the server's tables and shops and from requests of a client. From these,
 * costs() works out the lowest unit prices reachable from one currency. The tests use them to find
 * chains with a profit, offers that are too dear and VIP gifts worth too little, while the limited
 * shop is compared with the other shops directly.
 */
#include "data/shop/ScoutData.h"
#include "data/shop/ShopData.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "server/TestClient.h"
#include "server/features/shop/ShopGoods.h"

#include "activity.pb.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace korvale;
using namespace korvale::server;

namespace {

// An exchange of goods.
struct Trade {
    std::string where;
    // `price` units of `give` bring `count` units of `get`: 100 diamonds for 5 pieces make 20
    // diamonds each.
    std::int32_t give;
    double price;
    std::int32_t get;
    double count;
    bool always = false;  // without a limit
};

// Collects all purchases and exchanges, to find the lowest price of all goods.
class Prices : public testing::Test {
protected:
    // addRecycling looks for pieces among the trades collected so far, so it follows the shops.
    // The last two steps send requests and need the login.
    void SetUp() override {
        server.visit([this](Game& game) {
            addShops(game);
            addScouts();
            addQuickBuys();
            addRecycling();
        });
        client.logIn("anna");
        addLimitedShop();
        addUsedItems();
    }

    void addShops(Game& game) {
        using enum ShopType;
        constexpr int draws = 40;  // some offer different goods each time
        for (const ShopType type :
             {NORMAL, SCOUT, HIGH_LADDER_LOW, HIGH_LADDER_MEDIUM, HIGH_LADDER_HIGH, UNION, C_NORMAL, C_CONTRACT})
            for (int i = 0; i < draws; ++i)
                for (const Offer& offer : shopOf(std::int32_t(type)).draw(game))
                    trades.push_back({fmt::format("shop {}", int(type)), offer.currency, double(offer.price),
                                      offer.item, double(offer.count), offer.limit == 0});
    }
    void addScouts() {
        for (const ScoutData::Price& price : ScoutData::prices)
            if (price.diamonds)
                trades.push_back({"scouts", goods::Diamonds, double(price.diamonds), price.ticket, 1, true});
    }
    void addQuickBuys() {
        for (const std::int32_t kind : {2, 3, 4}) {
            const BuyAttributeVo& buy = *UserExpConfig::instance().getQuickBuy(kind);
            // `always` stays false, so costs() leaves these out when asked for lasting offers
            // only.
            trades.push_back({"quick buy", buy.sellType, double(buy.price), buy.obtainId(), double(buy.itemCount())});
        }
    }
    void addRecycling() {
        for (const PlayerConfigInfo& player : PlayerConfig::instance().players())
            if (const RecyclePrice* back =
                    RecycleConfig::instance().getRecycle(GoodsKind::Player, player.quality, player.famous))
                trades.push_back({"recycling", player.configId, 1, back->goodsId, double(back->count), true});
        // Walks over a copy, because push_back may move the contents of `trades`. If a piece costs
        // 10 diamonds and compoundCount is 50, the player costs 500.
        for (const Trade& trade : std::vector(trades))
            if (const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(trade.get))
                trades.push_back({"pieces", chip->srcID, double(chip->compoundCount), chip->playerID, 1, true});
    }
    void addLimitedShop() {
        const auto shop = client.ask<wire::LimitTimeShopRspMsg>(wire::LimitTimeShopReqMsg());
        for (const wire::LimitTimeShopInfo& row : shop.items())
            trades.push_back({"limited shop", goods::Diamonds, double(row.money()), row.items(0).id(),
                              double(row.items(0).count())});
    }
    // Adds the contents of drinks, gels and purses.
    void addUsedItems() {
        for (const std::int32_t item : {goods::LargeEnergyDrink, goods::EnergyDrink, goods::StaminaGel,
                                        goods::LargeStaminaGel, goods::EuroPurse, goods::EuroChest}) {
            server.order(fmt::format("quietly for anna give {} 1", item));
            // Takes the message about the gift itself, so that the next receive gets what using
            // the item brought.
            client.receive<wire::ObtainRspMsg>();
            wire::UserUseItemReqMsg request;
            request.set_item_id(item);
            request.set_item_num(1);
            ASSERT_EQ(client.ask<wire::UserUseItemRspMsg>(request).err_code(), 0);
            const auto gain = client.receive<wire::ObtainRspMsg>();
            trades.push_back({"in use", item, 1, gain.items(0).src_id(), double(gain.items(0).count()), true});
        }
    }

    // The lowest price of all goods, in units of `currency`.
    std::map<std::int32_t, double> costs(std::int32_t currency, bool alwaysOnly) const {
        // Prices spread from the currency through the trades. If 100 diamonds buy 5 A and 2 A make
        // one B, A costs 100 / 5 = 20 and B 20 * 2 / 1 = 40.
        std::map<std::int32_t, double> least{{currency, 1}};
        bool cheaper = true;
        // Ends when a round finds nothing cheaper. The limit is needed because a chain with a
        // profit would lower prices again and again.
        for (std::size_t round = 0; cheaper && round < 20; ++round) {
            cheaper = false;
            for (const Trade& trade : trades) {
                const auto given = least.find(trade.give);
                if (given == least.end() || (alwaysOnly && !trade.always)) continue;
                const double cost = given->second * trade.price / trade.count;
                const auto [known, fresh] = least.try_emplace(trade.get, cost);
                // The margin keeps rounding errors from counting as a cheaper price.
                if (!fresh && cost >= known->second - 1e-9) continue;
                known->second = cost;
                cheaper = true;
            }
        }
        return least;
    }

    Server server;
    TestClient client{server};
    std::vector<Trade> trades;
};

TEST_F(Prices, NoChainOfTradesMakesAProfit) {
    server.visit([this](Game&) {
        // A currency starts at 1 and falls below it only if a chain returns more than was paid. If
        // 100 diamonds bought 50 euro and these bought 110 diamonds, the result would be 2 * 50 /
        // 110 = 0.91.
        for (const std::int32_t currency : {goods::Diamonds, goods::Euro, goods::ContractGold, goods::ScoutScore,
                                            goods::LadderScore, goods::UnionContribution})
            EXPECT_GE(costs(currency, false).at(currency), 1) << PropConfigUtil::getName(currency);
    });
}

TEST_F(Prices, NoOfferIsDearerThanAnAlternative) {
    constexpr double small = 1.15;  // small packages may cost 15 % more
    server.visit([&](Game&) {
        // Only lasting offers count as alternatives, but limited ones are measured against them
        // too.
        const auto best = costs(goods::Diamonds, true);
        std::set<std::string> worse;
        for (const Trade& trade : trades) {
            const auto given = best.find(trade.give), other = best.find(trade.get);
            if (given == best.end() || other == best.end() || goods::isCurrency(trade.get)) continue;
            const double cost = given->second * trade.price / trade.count;
            // With a lowest price of 20, an offer at 22 passes and one at 24 is listed.
            if (cost > other->second * small)
                worse.insert(fmt::format("{}: {} {} for {:.1f} diamonds each, elsewhere {:.1f}\n", trade.where,
                                         trade.count, PropConfigUtil::getName(trade.get), cost, other->second));
        }
        EXPECT_EQ(fmt::format("{}", fmt::join(worse, "")), "");
    });
}

TEST_F(Prices, LimitedShopIsCheaperThanTheOtherShopsByTheShownDiscount) {
    constexpr double discounted = 0.8, rounding = 0.001;
    for (const Trade& limited : trades) {
        if (limited.where != "limited shop") continue;
        for (const Trade& usual : trades) {
            // "limited shop" doesn't start with "shop", so it isn't compared with itself. If a
            // shop asks 100 diamonds for 10, the limit is 0.8 * 100 / 10 + 0.001 = 8.001 each.
            if (!usual.where.starts_with("shop") || usual.get != limited.get || usual.give != goods::Diamonds) continue;
            EXPECT_LE(limited.price / limited.count, discounted * usual.price / usual.count + rounding) << limited.get;
        }
    }
}

TEST_F(Prices, EachVipGiftIsWorthMoreThanTheLast) {
    server.visit([this](Game&) {
        const auto best = costs(goods::Diamonds, true);
        const VipConfig& vip = VipConfig::instance();
        double last = 0;
        for (std::int32_t level = 0; level <= vip.maxVipLevel(); ++level) {
            // Parts without a lasting price in diamonds add nothing to the worth.
            double worth = 0;
            for (const GoodsInfo& part : vip.getGiftGoods(level))
                if (const auto cost = best.find(part.srcID); cost != best.end()) worth += cost->second * part.num;
            // `last` starts at 0, so even the gift of level 0 must be worth something.
            EXPECT_GT(worth, last) << level;
            EXPECT_GT(worth, vip.getGiftPrice(level)) << level;
            // The old price may be off by a tenth: a worth of 1000 allows 900 to 1100.
            EXPECT_NEAR(vip.getGiftOldPrice(level), worth, worth / 10) << level;
            last = worth;
        }
    });
}

}  // namespace
