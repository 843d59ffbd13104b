/*
 * Checks the position on a reward track for amounts below, between and beyond its goals.
 */
#include "modules/activity/RewardTrackStep.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(TrackProgress, IsInterpolatedBetweenGoals) {
    const std::vector<std::int32_t> goals{6, 30, 100};
    // 18 is halfway from 6 to 30, giving 0.5; -1 means before the first goal.
    const std::pair<std::int32_t, double> cases[] = {{0, -1}, {5, -1},   {6, 0},   {18, 0.5},
                                                     {30, 1}, {65, 1.5}, {100, 2}, {900, 2}};
    for (const auto& [reached, walked] : cases) EXPECT_DOUBLE_EQ(trackProgress(goals, reached), walked) << reached;
    EXPECT_DOUBLE_EQ(trackProgress({}, 5), -1);
}
