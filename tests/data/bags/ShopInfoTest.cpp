/*
 * Checks the prices of shop goods and the contents of a shop list. A price depends on how often
 * the goods were bought, and a total adds up the prices of the next purchases. The list is filled
 * from a server message and expires on a clock that the test moves by hand.
 */
#include "data/Goods.h"
#include "data/bags/ShopInfo.h"
#include "data/tables/Load.h"
#include "engine/TimerManager.h"

#include "shop.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;

TEST(ShopGoods, PricesRiseWithPurchasesUpToTheMaximum) {
    // The first row costs 10, 15, 20, 25 and then 30 each time, which makes 45, 70 and 130. In the
    // third row only two whole steps of 7 fit between 10 and 30, so the prices are 10, 17 and then
    // 30 at once, not 24. Without a rise the price stays at 10 and never nears the maximum.
    const struct {
        int price, rise, highest, bought, next;
        std::array<int, 3> totals;  // of 3, 4 and 6 more purchases
    } cases[] = {
        {10, 5, 30, 0, 10, {45, 70, 130}}, {10, 5, 30, 5, 30, {90, 120, 180}}, {10, 7, 30, 0, 10, {57, 87, 147}},
        {10, 5, 10, 9, 10, {30, 40, 60}},  {10, 0, 30, 9, 10, {30, 40, 60}},
    };
    for (const auto& c : cases) {
        ShopGoodsInfo goods;
        goods.originPrice = c.price;
        goods.priceInc = c.rise;
        goods.priceMax = c.highest;
        goods.buyTimes = c.bought;
        EXPECT_EQ(goods.payValue(), c.next);
        EXPECT_THAT(c.totals, ElementsAre(goods.getTotalPrice(3), goods.getTotalPrice(4), goods.getTotalPrice(6)));
    }
}

TEST(ShopGoods, PriceIsFixedWithoutAMaximum) {
    wire::ShopMsg message;
    // The maximum isn't set and reads as 0, which must not cap the price at 0.
    message.set_price(25);
    EXPECT_EQ(ShopGoodsInfo(message).payValue(), 25);
}

TEST(Shop, ListsKnownGoodsUntilTheNextRefresh) {
    rt::ManualClock clock;
    TimerManager timers(clock);
    GameTables tables;
    // The currency needs a row just like the goods, or the offer is dropped.
    load(&ItemConfig::parseList, "items", "<i id='9000001'/><i id='11'/>");
    ShopInfo shop(0);
    wire::ShopListRspMsg list;
    const auto offer = [&](int id, int goods, int currency) {
        wire::ShopMsg& entry = *list.add_shops();
        entry.set_shop_id(id);
        entry.set_item_id(goods);
        entry.set_sell_type(currency);
    };
    for (const int id : {5, 2, 9}) offer(id, 11, goods::Diamonds);
    offer(6, 11, 77);  // not in any table
    offer(7, 77, goods::Diamonds);
    list.set_next_time(timers.timestamp() + 2500);
    shop.update(list);
    // A second update replaces the list, so no offer appears twice.
    shop.update(list);
    std::vector<int> ids;
    for (const ShopGoodsInfo& goods : shop.goods) ids.push_back(goods.id);
    EXPECT_THAT(ids, ElementsAre(2, 5, 9));
    // 2.5 seconds are left, and a started second counts as a whole one.
    EXPECT_EQ(shop.leftSeconds(), 3);
    EXPECT_FALSE(shop.isInvalid());
    clock.advance(std::chrono::seconds(3));
    EXPECT_TRUE(shop.isInvalid());
}

}  // namespace
}  // namespace korvale
