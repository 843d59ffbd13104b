/*
 * Runs a level bar over several levels, first to its end and then cut short by a click. The clips
 * are built by hand, and a callback in each frame records the levels that appear.
 */
#include "ui/TestScreen.h"
#include "ui/tips/LevelUpBar.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(LevelUpBar, ShowsEachLevelAndCallsDoneOnce) {
    TestScreen game;
    const auto words = [&](const std::shared_ptr<rt::Clip>& clip) -> rt::TextField& {
        const auto holder = TestScreen::clip(0, 0);
        holder->setName("txtHolder");
        clip->add(holder);
        clip->stop();
        game.director.addToLayer(layer::modules, clip);
        return holder->add(TestScreen::text("lvTxt"));
    };
    const auto bar = TestScreen::plate(100, 8);
    const auto show = TestScreen::clip(0, 0, 10), hide = TestScreen::clip(0, 0, 10);
    const rt::TextField &coming = words(show), &going = words(hide);
    LevelUpBar gain(*bar, *show, *hide);
    int ended = 0;
    std::string seen;
    rt::frames().every(game.scope, [&] {
        // The text stays for many frames; comparing it with the end of the record adds each level
        // once.
        if (!coming.text().empty() && !seen.ends_with(coming.text())) seen += coming.text();
    });

    gain.run(10, 12, 0.5, [&] { ++ended; });
    EXPECT_EQ(going.text(), "等级 10");
    game.run(rt::Seconds(3));
    EXPECT_EQ(seen, "等级 11等级 12");
    EXPECT_EQ(going.text(), "等级 12");
    EXPECT_FLOAT_EQ(bar->scaleX(), 0.5f);
    EXPECT_EQ(ended, 1);

    gain.run(12, 40, 0.25, [&] { ++ended; });
    game.run(rt::Seconds(0.3));
    game.click(600, 300);
    // The click ends the run of 28 levels at once. The three seconds after it must not call back
    // again.
    EXPECT_EQ(ended, 2);
    game.run(rt::Seconds(3));
    EXPECT_FLOAT_EQ(bar->scaleX(), 0.25f);
    EXPECT_EQ(going.text(), "等级 40");
    EXPECT_EQ(ended, 2);
}
