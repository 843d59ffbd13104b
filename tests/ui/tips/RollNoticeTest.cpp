/*
 * Tests the queue of notices without a screen, then the line that displays them. A pass is one
 * showing of a notice: play gives the current text, endPass counts the showing, and a null from
 * play means that nothing is left.
 */
#include "ui/TestHud.h"
#include "ui/tips/RollNotice.h"

#include <gmock/gmock.h>

using namespace korvale;
using testing::ElementsAre;

TEST(NoticeQueue, SortsNoticesByPriority) {
    NoticeQueue queue;
    // H is current once play has been called, and keeps the first place while three more are
    // added.
    queue.add("H", 1, 3);
    queue.play();
    queue.add("X", 1, 5);
    queue.add("N", 1, 4);
    queue.add("M", 1, 9);
    EXPECT_THAT(queue.texts(), ElementsAre("H", "M", "N", "X"));
}

// A is shown three times, unless B has the same priority.
TEST(NoticeQueue, NoticesOfEqualPriorityEndTheCurrentOne) {
    const std::pair<int, std::string> cases[] = {{-1, "AB"}, {2, "AAAB"}};
    for (const auto& [priority, played] : cases) {
        NoticeQueue queue;
        queue.add("A", 3, -1);
        std::string shown = *queue.play();
        queue.add("B", 1, priority);
        // The first pass of A is already running, so the loop begins by ending it.
        for (queue.endPass(); const std::string* next = queue.play(); queue.endPass()) shown += *next;
        EXPECT_EQ(shown, played);
    }
}

TEST(NoticeQueue, KeepsTheNewestAndTheCurrentNotice) {
    NoticeQueue queue;
    queue.add("first", 1, 3);
    queue.play();
    for (int i = 0; i < 1000; ++i) queue.add(std::to_string(i), 7, 1);
    EXPECT_EQ(queue.texts().size(), NoticeQueue::maxNotices);
    // The limit drops older waiting notices, but neither the current nor the newest.
    EXPECT_THAT(queue.texts(), testing::IsSupersetOf({"first", "999"}));
    int passes = 0;
    for (queue.endPass(); queue.play(); queue.endPass()) ++passes;
    // The first endPass uses up the single showing of "first"; the remaining notices have seven
    // each.
    EXPECT_EQ(passes, int(NoticeQueue::maxNotices - 1) * 7);
}

TEST(RollNotice, HidesItsLineAfterTheLastNotice) {
    TestHud game;
    RollNotice notices;
    // There is no line yet, and the notice is not shown later either: the line is still hidden
    // after init.
    notices.showNotice("还没有公告栏", 1);
    const auto screen = game.library.create("com.app.main");
    game.top().add(screen);
    auto& line = *screen->findAs<rt::Container>("marqueeHolder");
    notices.init(line);
    EXPECT_FALSE(line.visible());
    notices.showNotice("联盟2级开启联盟商城", 2);
    EXPECT_TRUE(line.visible());
    game.run(rt::Seconds(5));
    EXPECT_TRUE(line.visible());
    game.run(rt::Seconds(25));
    EXPECT_FALSE(line.visible());

    // A second init with the same line must leave the queue able to play again.
    notices.init(line);  // the screen is shown again
    notices.showNotice("联盟2级开启联盟商城", 1);
    game.run(rt::Seconds(5));
    EXPECT_TRUE(line.visible());
}
