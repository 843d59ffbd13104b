/*
 * Checks a bar with reward boxes at given point thresholds: how far the bar is filled, which frame
 * a box shows and what a touch on it does. The parts are found by name in the skin, so the skin is
 * complete before the AwardBar is built.
 */
#include "ui/TestHud.h"
#include "ui/rewards/AwardBar.h"
#include "ui/tips/BoxLookPanel.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(AwardBar, LockedBoxesShowTheirContentAndUnlockedOnesAreTaken) {
    TestHud game;
    BoxLookPanel awardBoxes;
    const auto skin = rt::make<rt::Clip>();
    const auto add = [&](std::shared_ptr<rt::Clip> part, const char* name, float x) {
        part->setName(name);
        part->setX(x);
        skin->add(part);
        return part;
    };
    const auto bar = add(TestScreen::clip(300, 10), "bar", 0);
    const std::shared_ptr<rt::Clip> boxes[] = {add(TestScreen::clip(50, 50, 3), "box0", 100),
                                               add(TestScreen::clip(50, 50, 3), "box1", 200),
                                               add(TestScreen::clip(50, 50, 3), "box2", 300)};
    AwardBar stars(skin, "个星可以获得");
    std::vector<int> taken;
    stars.take.connect(game.scope, [&](int box) { taken.push_back(box); });
    game.show(stars);

    // The last threshold is the full bar, so 15 of 20 fills 0.75. The first box is already taken,
    // the second reached and the third locked, giving frames 3, 2 and 1; only the second reports a
    // touch.
    stars.show(15, {{5, true}, {10}, {20}});
    EXPECT_FLOAT_EQ(bar->scaleX(), 0.75f);
    std::vector<int> frames;
    for (const auto& box : boxes) frames.push_back(box->currentFrame()), game.touch(*box);
    EXPECT_EQ(frames, (std::vector{3, 2, 1}));
    EXPECT_EQ(taken, std::vector{1});
    EXPECT_EQ(game.popLayer.openPanels().empty(), false);  // the locked box shows its content

    // Points beyond the last threshold don't stretch the bar past 1, and a box without an entry is
    // hidden.
    stars.show(99, {{5}, {10}});
    EXPECT_FLOAT_EQ(bar->scaleX(), 1);
    EXPECT_FALSE(boxes[2]->visible());
}

TEST(AwardBar, FillsTheBarByACustomShare) {
    TestHud game;
    const auto skin = rt::make<rt::Clip>();
    const auto bar = TestScreen::clip(300, 10);
    bar->setName("bar");
    skin->add(bar);
    // The custom function replaces the proportion: 900 of 100000 would hardly show, but gives a
    // quarter here.
    AwardBar chests(skin, "", {.share = [](std::int32_t points) { return points < 1000 ? 0.25f : 0.5f; }});
    game.show(chests);
    chests.show(900, {{1000}, {100000}});
    EXPECT_FLOAT_EQ(bar->scaleX(), 0.25f);
    chests.show(2000, {{1000}, {100000}});
    game.run(rt::Seconds(1));
    EXPECT_FLOAT_EQ(bar->scaleX(), 0.5f);
}
