/*
 * Builds tables of rising totals and checks both directions: from a total to its level, bounds and
 * progress, and from a level to its total. The first level may be 0 or 1, so both kinds are tried.
 */
#include "data/tables/reading/LevelTable.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace korvale {
namespace {

// Numbers the totals upwards from the first level.
LevelTable levels(std::int32_t first, std::initializer_list<std::int32_t> totals) {
    LevelTable table;
    for (const std::int32_t total : totals) table.set(first++, total);
    return table;
}

TEST(LevelTable, FindsTheLevelOfATotal) {
    const LevelTable user = levels(1, {0, 6, 12, 24, 36, 54});
    const LevelTable vip = levels(0, {0, 60, 360});
    // The cases refer to the tables above and do not copy them.
    const struct {
        const LevelTable& table;
        std::int32_t total, level;
    } cases[] = {{user, 0, 1}, {user, 5, 1}, {user, 6, 2}, {user, 11, 2}, {user, 54, 6}, {user, 1000, 6},
                 {vip, 0, 0},  {vip, 59, 0}, {vip, 60, 1}, {vip, 360, 2}, {vip, -1, -1}};
    for (const auto& c : cases) EXPECT_EQ(c.table.levelOf(c.total), c.level) << c.total;
}

TEST(LevelTable, ReturnsTheBoundsAndProgressOfALevel) {
    const LevelTable user = levels(1, {0, 6, 12});
    EXPECT_EQ(user.rangeOf(7), std::pair(6, 12));
    // The last level has no upper bound, which is reported as 0.
    EXPECT_EQ(user.rangeOf(500), std::pair(12, 0));
    // Progress is the share of the way between the bounds: (9 - 6) / (12 - 6).
    EXPECT_EQ(user.progressOf(9), 0.5);
    EXPECT_EQ(user.progressOf(12), 0);
    EXPECT_EQ(user.progressOf(500), 0);
    // Levels outside the table are clamped to its first or last total.
    EXPECT_EQ(user.valueAt(0), 0);
    EXPECT_EQ(user.valueAt(3), 12);
    EXPECT_EQ(user.valueAt(99), 12);
    EXPECT_THROW(levels(0, {0, 60}).rangeOf(-1), std::out_of_range);
}

}  // namespace
}  // namespace korvale
