/*
 * Shows a tip over one button and, half a second later, another over a second button. The later
 * tip replaces the earlier one, rises and then leaves.
 */
#include "ui/TestHud.h"
#include "ui/tips/LvLockTips.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(LvLockTips, OneTipIsShownOverTheLastButton) {
    TestHud game;
    LvLockTips tips;
    const auto first = TestEngine::plate(100, 40), last = TestEngine::plate(100, 40);
    first->setPosition(300, 200);
    last->setPosition(1250, 400);
    game.top().add(first);
    game.top().add(last);

    tips.showTip(10, *first);
    game.run(rt::Seconds(0.5));
    tips.showTip(25, *last, {5, -5});
    const auto& tip = game.top().at(2);
    // Two buttons and a single tip, although showTip was called twice.
    EXPECT_EQ(game.top().count(), 3u);
    EXPECT_EQ(game.top().findAs<rt::TextField>("LvLockTipsSkin/lvTxt")->text(), "等级 25");
    EXPECT_EQ(tip.position(), (rt::Point{1200, 351})) << "partly over the right edge";
    game.run(rt::Seconds(1));
    // It has risen by ten from 351 and is still opaque.
    EXPECT_EQ(tip.y(), 341);
    EXPECT_EQ(tip.alpha(), 1);
    game.run(rt::Seconds(0.7));
    EXPECT_EQ(game.top().count(), 2u);
}
