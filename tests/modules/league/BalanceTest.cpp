/*
 * Checks how far the balance leans for two strengths: positive towards a stronger right side,
 * negative towards a stronger left one, zero when they are equal.
 */
#include "modules/league/Balance.h"

#include <gtest/gtest.h>

#include <limits>

namespace korvale {
namespace {

TEST(Balance, LeansToTheStrongerClub) {
    // The sum of two such values doesn't fit into std::int32_t, so these cases also cover the
    // largest inputs.
    constexpr std::int32_t most = std::numeric_limits<std::int32_t>::max();
    const struct {
        std::int32_t left, right;
        float lean;
    } cases[] = {{0, 0, 0},       {5000, 5000, 0}, {128560, 142300, 6.087f}, {142300, 128560, -6.087f},
                 {1000, 1001, 2}, {0, 1, 7},       {most, most - 1, -2},     {most, 1, -7}};
    for (const auto& c : cases) EXPECT_NEAR(leanOf(c.left, c.right), c.lean, 0.01) << c.left << " and " << c.right;
}

}  // namespace
}  // namespace korvale
