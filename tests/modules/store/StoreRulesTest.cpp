/*
 * Checks what a shop refresh costs: the shop's own price, unless a C_CONTRACT shop has a free
 * refresh left. At a price of 20, one free refresh makes it 0 there, while NORMAL still charges 20
 * with three.
 */
#include "modules/store/StoreGoodsPanel.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(Store, OnlyThePlayerMarketHasFreeRefreshes) {
    const struct {
        ShopType type;
        int price, free, cost;
    } cases[] = {{ShopType::NORMAL, 20, 3, 20},
                 {ShopType::NORMAL, 0, 0, 0},
                 {ShopType::C_NORMAL, 20, 3, 20},
                 {ShopType::C_CONTRACT, 20, 1, 0},
                 {ShopType::C_CONTRACT, 20, 0, 20}};
    for (const auto& [type, price, free, cost] : cases) {
        ShopInfo shop{std::int32_t(type)};
        shop.freshCostValue = price;
        EXPECT_EQ(refreshCost(shop, free), cost) << int(type) << " with " << free;
    }
}
