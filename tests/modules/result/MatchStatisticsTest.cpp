/*
 * Checks the figures shown after a match: how scorers are paired in rows, how shares are rounded
 * and who counts as the best scorer.
 */
#include "modules/result/MatchHeroView.h"
#include "modules/result/MatchStatisticsView.h"

#include <gmock/gmock.h>

#include <array>

namespace korvale {
namespace {

TEST(MatchStatistics, ScorersOfBothSidesArePaired) {
    const MatchStats figures{.home = {.goals = {{"甲", "07'5\""}, {"乙", "52'18\""}}},
                             .away = {.goals = {{"丙", "31'40\""}}}};
    std::string names;
    for (const auto& place : scorersOf(figures)) names += place.goal ? place.goal->playerName : "-";
    // Home and away alternate, and the dash is the missing second away goal.
    EXPECT_EQ(names, "甲丙乙-");
    EXPECT_EQ((std::array{percent(0.505), percent(0.495), percent(-0.5)}), (std::array{51, 50, 0}));
}

TEST(MatchStatistics, BestScorerHasMostGoalsOrScoredFirst) {
    // The namesakes differ in their icons and count as two people. Merged, 甲 would also have two
    // goals and win by scoring first.
    const MatchStats::Goal first{"甲", "07'5\"", "1"}, second{"乙", "52'18\"", "2"}, third{"乙", "88'0\"", "2"},
        namesake{"甲", "90'0\"", "3"};
    const auto best = BestScorer::of({first, second, third, namesake});
    ASSERT_TRUE(best);
    EXPECT_EQ(best->icon, "2");
    EXPECT_THAT(best->minutes, testing::ElementsAre("52'", "88'"));
    EXPECT_EQ(BestScorer::of({first, second, namesake})->icon, "1");
    EXPECT_FALSE(BestScorer::of({{"", "07'5\""}}));
}

}  // namespace
}  // namespace korvale
