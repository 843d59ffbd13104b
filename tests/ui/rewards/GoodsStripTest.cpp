/*
 * Measures the span of a row of goods to check that it first extends to the left and shrinks only
 * when that isn't enough.
 */
#include "data/Goods.h"
#include "data/tables/GameTables.h"
#include "ui/TestHud.h"
#include "ui/image/ImageCache.h"
#include "ui/rewards/GoodsStrip.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(GoodsStrip, GoodsThatDontFitUseTheFreeSpaceOnTheLeftThenShrink) {
    TestHud game;
    GameTables tables;
    ImageCache images;
    const auto holder = TestScreen::clip(300, 128);
    GoodsStrip strip(*holder, 1);
    const auto spanOf = [&](int count, float freeLeft) {
        strip.show(std::vector(std::size_t(count), GoodsInfo(goods::Euro)), freeLeft);
        // Child 0 is the holder's own plate, so the goods start at 1.
        const rt::DisplayObject& first = holder->at(1);
        const rt::DisplayObject& last = holder->at(std::size_t(count));
        return std::tuple(first.x(), last.x() + 133 * last.scaleX(), last.scaleX());
    };
    EXPECT_EQ(spanOf(2, 200), std::tuple(0.f, 274.f, 1.f));
    // Three goods of 133 with gaps of 2 take 403, from -103 to 300; with only 50 free on the left
    // they must shrink.
    EXPECT_EQ(spanOf(3, 200), std::tuple(-103.f, 300.f, 1.f));
    const auto [left, right, scale] = spanOf(3, 50);
    EXPECT_FLOAT_EQ(left, -50);
    EXPECT_FLOAT_EQ(right, 300);
    EXPECT_LT(scale, 1);
}
