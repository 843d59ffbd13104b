/*
 * Times and counts the steps of a spin, which stops after target + 24 of them.
 */
#include "modules/activity/DialRules.h"

namespace korvale {

int DialSpin::framesToNextStep() const {
    // With target 2 there are 26 steps: 8 frames before each of the first three and last four, 5
    // before the three next to them at either end, 2 between.
    if (steps < 3 || steps > target + 19) return 8;
    if (steps < 6 || steps > target + 16) return 5;
    return 2;
}

void DialSpin::step() {
    ++steps;
    place = (place + 1) % places;
    if (place == 0) ++laps;
}

}  // namespace korvale
