/*
 * Checks two small rules at their limits: the price of ending a contract early, and the words for
 * a chance in percent.
 */
#include "data/league/EndorsementRules.h"
#include "modules/pvp/RobChance.h"

#include <gtest/gtest.h>

#include <string>

namespace korvale {
namespace {

TEST(PvpRules, EarlyEndCostGrowsWithSignedContracts) {
    constexpr std::int64_t minute = 60'000, hour = 60 * minute;
    const struct {
        // Times are in milliseconds. No time left costs 0, whereas a length without a price, like
        // five hours, gives no value at all.
        std::int64_t length, left;
        std::int32_t contractsLeft;
        std::optional<std::int32_t> cost;
    } cases[] = {{12 * hour, 130 * minute, 14, 756},
                 {4 * hour, 30 * minute, 15, 90},
                 {8 * hour, 8 * hour, 13, 1456},
                 {4 * hour, 0, 15, 0},
                 {5 * hour, hour, 15, {}}};
    for (const auto& c : cases) EXPECT_EQ(earlyEndCost(c.length, c.left, c.contractsLeft), c.cost);
}

TEST(PvpRules, ChancesHaveNames) {
    // Upper limits are inclusive: 40 still has the fourth name, 40.5 the fifth.
    const std::pair<double, std::string> cases[] = {
        {10, "极低概率"}, {15, "低概率"}, {30, "一般"}, {40, "高概率"}, {40.5, "极高概率"}};
    for (const auto& [percent, words] : cases) EXPECT_EQ(chanceText(percent), words) << percent;
}

}  // namespace
}  // namespace korvale
