/*
 * Checks the arithmetic of list layouts and flings with plain numbers, without a stage or frames.
 * A layout is built from options, the size of the view and the size of an entry, and then gives
 * slots, lengths, scroll positions and the entries needed at a position.
 */
#include "ui/list/ListLayout.h"

#include <gmock/gmock.h>

using namespace korvale;
using rt::Rect;
using testing::ElementsAre;

TEST(ListLayout, ArrangesEntriesInLines) {
    using enum ListOptions::Orientation;
    using enum ListOptions::Align;
    // Free space is shared out evenly: three columns leave 100, so four gaps of 25 put the third
    // at 25 + 2 * 125 = 275. Two rows with a gap of 5 take 165 of 200, so the second starts at
    // 17.5 + 85, cut to 102. Pages are filled row by row, so entry 5 is below entry 1, and entry 8
    // begins the next page at 400.
    const struct {
        const char* name;
        ListOptions look;
        rt::Point viewport;
        int index;
        Rect slot;  // of an entry of 100 by 80
    } cases[] = {
        {"one column", {.padding = 10}, {400, 250}, 3, {150, 270, 100, 80}},
        {"at the left", {.align = Left}, {400, 250}, 1, {0, 80, 100, 80}},
        {"at the right", {.align = Right}, {400, 250}, 0, {294, 0, 100, 80}},
        {"three columns", {.colNum = 3}, {400, 250}, 5, {275, 80, 100, 80}},
        {"horizontal", {.orientation = Horizontal, .padding = 4}, {400, 80}, 2, {208, 0, 100, 80}},
        {"two rows", {.orientation = Horizontal, .colNum = 2, .crossGap = 5}, {400, 200}, 3, {100, 102, 100, 80}},
        {"pages", {.orientation = Horizontal, .colNum = 2, .pageColumns = 4}, {400, 160}, 5, {100, 80, 100, 80}},
        {"second page", {.orientation = Horizontal, .colNum = 2, .pageColumns = 4}, {400, 160}, 8, {400, 0, 100, 80}},
    };
    for (const auto& c : cases) EXPECT_EQ(ListLayout(c.look, c.viewport, {100, 80}).slot(c.index), c.slot) << c.name;
}

TEST(ListLayout, ComputesTheVisibleEntries) {
    const ListLayout list({.padding = 10}, {400, 250}, {100, 100});
    // Ten entries and nine gaps make 1090. The last position is 1090 - 250 = 840, and 0 if
    // everything fits.
    EXPECT_EQ(list.length(10), 1090);
    EXPECT_EQ(list.positionOf(2, 10), 220);
    EXPECT_EQ(list.positionOf(9, 10), 840);
    EXPECT_EQ(list.positionOf(9, 2), 0);
    // Entry 3 starts at 330, below the view of 250: one entry more than the visible ones is
    // included.
    EXPECT_THAT(list.window(10, 0), ElementsAre(0, 1, 2, 3));
    EXPECT_THAT(list.window(10, 330), ElementsAre(3, 4, 5, 6));
    EXPECT_THAT(list.window(3, 330), ElementsAre());  // entry 2 is at 220, more than one entry above

    // Six entries on a page of two rows of four: the first row is the longer one.
    const ListLayout pages({.orientation = ListOptions::Orientation::Horizontal, .colNum = 2, .pageColumns = 4},
                           {400, 160}, {100, 80});
    EXPECT_EQ(pages.length(6), 400);
    // The ninth entry starts a second page, so one column of 100 is added to the full 400.
    EXPECT_EQ(pages.length(9), 500);
    // Both end exactly at 800, in the last column of the second page, and are still within one
    // entry of the edge.
    EXPECT_THAT(pages.window(16, 800), ElementsAre(11, 15));
}

TEST(Fling, DependsOnTheSpeedOfTheFinger) {
    const auto fling = Fling::of(-40, 20);
    ASSERT_TRUE(fling);
    EXPECT_FLOAT_EQ(fling->way, -112);
    EXPECT_DOUBLE_EQ(fling->seconds, 0.5);
    // No fling follows a slow movement, a very short one, or one that took no time and so has no
    // speed.
    EXPECT_FALSE(Fling::of(-40, 160));
    EXPECT_FALSE(Fling::of(9, 20));
    EXPECT_FALSE(Fling::of(40, 0));
}
