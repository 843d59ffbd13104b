/*
 * Sends twelve tips at once and follows them as they rise and leave. Eleven share the layer, and
 * the twelfth waits until these have gone.
 */
#include "ui/TestHud.h"
#include "ui/tips/SimpleTips.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(SimpleTips, ShowsElevenAtOnceAndQueuesTheOthers) {
    TestHud game;
    SimpleTips tips;
    const auto shown = [&]() -> std::size_t {
        const auto* layer = &game.top();
        return layer->count() ? dynamic_cast<rt::Container&>(layer->at(0)).count() : 0;
    };
    for (int i = 0; i < 12; ++i) SimpleTips::showTips("次数不足");
    EXPECT_EQ(shown(), 11u);
    const rt::DisplayObject& first = dynamic_cast<rt::Container&>(game.top().at(0)).at(0);
    EXPECT_EQ(first.y(), 240);
    game.run(rt::Seconds(1));
    // The first tip rises by 20 within its first second.
    EXPECT_EQ(first.y(), 220);
    game.run(rt::Seconds(1.1));
    // After 2.1 seconds the eleven are gone and the twelfth has its turn.
    EXPECT_EQ(shown(), 1u);
    game.run(rt::Seconds(2));
    EXPECT_EQ(shown(), 0u);
}
