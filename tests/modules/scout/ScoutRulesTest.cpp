/*
 * Runs the pure scout rules on tables of hand-worked cases. Each text row pairs one of three line
 * functions with a draw state and the expected countdown, status and diamond flag. The second
 * table feeds point totals to the score bar, with values on both sides of the chest thresholds.
 */
#include "modules/scout/ScoutRules.h"

#include <gtest/gtest.h>

using namespace korvale;

// 504 seconds read as 00:08:24, and 3 used draws leave "7/10".
TEST(ScoutRules, TextsShowTheCostOfTheNextDraw) {
    const struct {
        ScoutLines (*lines)(const ScoutState&);
        ScoutState state;
        ScoutLines shown;
    } cases[] = {
        {firstScoutLines, {10, 0, 2}, {"今日免费次数已用完", "持有：2"}},
        {firstScoutLines, {3, 504, 2}, {"00:08:24后免费", "持有：2"}},
        {firstScoutLines, {3, 0, 2}, {"免费抽奖(7/10)", "当前可免费抽奖"}},
        {secondScoutLines, {0, 60, 1}, {"00:01:00后免费", "持有：1"}},
        {secondScoutLines, {0, 60, 0}, {"00:01:00后免费", "当前需要消耗钻石", true}},
        {secondScoutLines, {0, 0, 0}, {"", "当前可免费抽奖"}},
        {tenScoutsLines, {0, 0, 1}, {"", "持有：1"}},
        {tenScoutsLines, {0, 0, 0}, {"", "当前需要消耗钻石", true}},
    };
    // A failing row is told apart by its status text.
    for (const auto& [lines, state, shown] : cases) {
        const ScoutLines now = lines(state);
        EXPECT_EQ(now.countdown, shown.countdown);
        EXPECT_EQ(now.status, shown.status);
        EXPECT_EQ(now.forDiamonds, shown.forDiamonds) << shown.status;
    }
}

// Passing a threshold jumps over the chest's own width: 300 points give 110, but 301 give 178.01.
TEST(ScoutRules, BarWidthIsInterpolatedBetweenChests) {
    const struct {
        int points;
        float width;
    } cases[] = {{0, 40},      {300, 110},   {301, 178.01f}, {18000, 355},  {18001, 425},
                 {43000, 517}, {68000, 610}, {68001, 680},   {136000, 866}, {136001, 870}};
    for (const auto& [points, width] : cases) EXPECT_NEAR(scoreBarWidth(points), width, 0.2f) << points;
}
