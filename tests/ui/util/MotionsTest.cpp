/*
 * Checks two motions on a simulated screen: a flight that hides its object on arrival, and a
 * movement there and back that is restarted halfway.
 */
#include "ui/TestScreen.h"
#include "ui/util/Motions.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(Motions, FlightsReleaseTheirLockOnArrival) {
    TestScreen game;
    auto& layer = game.director.getLayer(layer::modules);
    auto& coin = layer.add(rt::make<rt::Container>());
    const auto goods = std::make_shared<int>();
    fly(game.scope, coin, {.from = {10, 10}, .to = {110, 210}, .time = 1, .shrinksTo = 0.5f, .keeps = goods});
    game.run(rt::Seconds(0.9));
    EXPECT_TRUE(coin.visible());
    EXPECT_GT(coin.x(), 10);
    // The flight holds a second reference to the goods, and drops it when it arrives.
    EXPECT_EQ(goods.use_count(), 2);
    game.run(rt::Seconds(0.2));
    EXPECT_FALSE(coin.visible());
    EXPECT_EQ(goods.use_count(), 1);
}

TEST(Motions, ARestartedYoyoReturnsToItsStart) {
    TestScreen game;
    auto& card = game.director.getLayer(layer::modules).add(rt::make<rt::Container>());
    int turned = 0;
    const auto push = [&] {
        yoyo(game.scope, card,
             {.property = rt::Property::ScaleX, .there = 0, .time = 0.2, .turned = [&] { ++turned; }});
    };
    push();
    game.run(rt::Seconds(0.1));
    // The card is partly squeezed here. The restart must still return to 1, not to the scale of
    // this moment, and the replaced motion must not report its turn.
    push();
    game.run(rt::Seconds(1));
    EXPECT_EQ(turned, 1);
    EXPECT_EQ(card.scaleX(), 1);
}
