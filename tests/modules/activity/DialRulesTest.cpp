/*
 * Steps a dial spin to its end for each possible prize.
 */
#include "modules/activity/DialRules.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(DialSpin, GoesThreeRoundsAndStopsOnThePrize) {
    for (int target = 0; target < DialSpin::places; ++target) {
        DialSpin spin{.target = target};
        int frames = 0;
        while (!spin.isOver() && frames < 1000) {
            frames += spin.framesToNextStep();
            spin.step();
        }
        EXPECT_EQ(spin.place, target);
        EXPECT_EQ(spin.steps, 24 + target);
        // Target 3 takes 24 + 3 = 27 steps and 108 + 6 = 114 frames.
        EXPECT_EQ(frames, 108 + 2 * target);
    }
}
