/*
 * Builds a clip with one labelled frame per formation and a mark per slot, then checks how
 * PitchPoints turns the marks into item positions.
 */
#include "ui/pitch/PitchPoints.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(PitchPoints, AreScaledToTheFieldAndCentreItems) {
    const auto marks = std::make_shared<rt::Clip>(2);
    marks->setLabel(1, "442");
    marks->setLabel(2, "433");
    for (int slot = 0; slot < 11; ++slot) {
        const auto mark = std::make_shared<rt::Container>();
        mark->setName("p" + std::to_string(slot));
        marks->addTimed(mark, 1, 2, {{.frame = 1, .x = 1062, .y = 540}, {.frame = 2, .x = 10.f * slot}});
    }
    const PitchPoints points(marks);
    // The field is half the design size, so 1062, 540 becomes 531, 270; half the item, 50 and 60,
    // is then subtracted.
    EXPECT_EQ(points.of(442, {531, 270}, {100, 120})[3], (rt::Point{481, 210}));
    EXPECT_EQ(points.of(433, {531, 270}, {100, 120})[0], (rt::Point{-50, -60}));
    EXPECT_EQ(points.of(433, PitchPoints::designSize, {})[10], (rt::Point{100, 0}));
}

}  // namespace
}  // namespace korvale
