/*
 * Opens the log window, writes to the log and presses its buttons. The window shows the newest
 * lines that fit, can be cleared or locked, and follows a drag.
 */
#include "data/device/GameLog.h"
#include "ui/TestHud.h"
#include "ui/util/GameLogWindow.h"

#include <gmock/gmock.h>

using namespace korvale;
using testing::HasSubstr;
using testing::Not;

TEST(GameLogWindow, ShowsTheLastLines) {
    TestHud game;
    GameLogWindow window;
    game.show(window, 100, 100);
    const auto& text = window.text("contentTxt");
    const auto press = [&](std::string_view button) { game.touch(window.part(button)), game.run(rt::Seconds(0.5)); };
    EXPECT_THAT(text.text(), HasSubstr("|output|initLogger..."));
    GameLog::Data("first");
    // Forty long lines are more than the field holds, which pushes "first" out.
    for (int i = 0; i < 40; ++i) GameLog::Data("line ", i, std::string(80, 'x'));
    EXPECT_THAT(text.text(), Not(HasSubstr("first")));
    EXPECT_THAT(text.text(), HasSubstr("line ,39"));
    EXPECT_LE(text.textHeight(), text.height());

    press("clearBtn");
    EXPECT_EQ(text.text(), "");
    press("lockBtn");
    GameLog::Error("held");
    EXPECT_EQ(text.text(), "");
    press("lockBtn");
    // A line logged under the lock is held back, not lost, and appears on unlocking.
    EXPECT_THAT(text.text(), HasSubstr("|Error|held"));

    game.stage.pointerDown({200, 120});
    game.stage.pointerMove({230, 160});
    game.stage.pointerUp({230, 160});
    // The window moves by the way of the pointer: 100 + 30 and 100 + 40.
    EXPECT_EQ(window.content().position(), (rt::Point{130, 140}));
}
