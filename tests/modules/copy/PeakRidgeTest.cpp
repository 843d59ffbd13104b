/*
 * Checks where the ball stands on a ridge of summits.
 */
#include "modules/copy/PeakRidge.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(PeakRidge, BallMarksTheNextSummitOrTheLastFlag) {
    using Place = PeakRidge::BallPlace;
    constexpr PeakRidge::Summit beaten{.beaten = true}, open{}, locked{.locked = true};
    // The ball takes the first summit neither beaten nor locked. If none is left, it goes to the
    // last beaten one with the second field true; without a beaten one, the place stays at its
    // default.
    const struct {
        std::vector<PeakRidge::Summit> summits;
        Place place;
    } cases[]{
        {{beaten, open, open, locked}, {1}}, {{open, beaten, locked}, {0}}, {{beaten, beaten, locked}, {1, true}},
        {{beaten, beaten}, {1, true}},       {{locked, locked}, {}},        {{}, {}},
    };
    for (const auto& [summits, place] : cases) EXPECT_EQ(PeakRidge::ballPlace(summits), place) << summits.size();
}

}  // namespace
}  // namespace korvale
