/*
 * Checks outlines by the total area of their triangles, so the results don't depend on how a shape
 * is split up. One test cuts rectangles with a rounded body, the other builds a ring from the
 * pieces of a closed line.
 */
#include "runtime/skin/Outline.h"

#include <gtest/gtest.h>

#include <numbers>

namespace rt {
namespace {

float areaOf(const Triangles& t) {
    float sum = 0;
    for (std::size_t i = 0; i + 2 < t.points.size(); i += 3) {
        const Point a = t.points[i + 1] - t.points[i], b = t.points[i + 2] - t.points[i];
        sum += std::abs(a.x * b.y - a.y * b.x) / 2;
    }
    return sum;
}

TEST(Outline, CutClipsToRoundedCorners) {
    constexpr float pi = std::numbers::pi_v<float>;
    const Outline body = roundedOutline({0, 0, 100, 80}, {20, 20, 20, 20});
    const Outline left = roundedOutline({-50, -50, 100, 180}, {});
    Triangles half;
    half.add(cut(left, body));
    // The left half is 50 * 80 = 4000, less two corners of radius 20. Each lacks 400 - 100 * pi,
    // about 86, which leaves about 3828.
    EXPECT_NEAR(areaOf(half), 50 * 80 - 2 * (400 - 100 * pi), 3);

    EXPECT_TRUE(cut(roundedOutline({200, 0, 10, 10}, {}), body).empty());
    // Outside the arc of the corner, although inside the bounding rectangle.
    EXPECT_TRUE(cut(roundedOutline({0, 0, 4, 4}, {}), body).empty());
}

TEST(Outline, OnlyOuterEdgesOfARingAreSmoothed) {
    Triangles ring;
    for (const Outline& piece : lineOutlines(ellipsePoints({0, 0, 100, 100}), 4, true)) ring.add(piece);
    // A line of width 4 along radius 50 reaches from 48 to 52.
    EXPECT_NEAR(areaOf(ring), std::numbers::pi_v<float> * (52 * 52 - 48 * 48), 2);
    int smoothed = 0;
    for (const std::uint8_t edges : ring.edges) smoothed += std::popcount(edges);
    EXPECT_EQ(smoothed, int(ring.edges.size())) << "a piece has two triangles and two edges that are smoothed";
}

}  // namespace
}  // namespace rt
