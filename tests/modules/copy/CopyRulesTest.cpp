/*
 * Checks the count of passed clubs in a league and the figures shown after a match.
 */
#include "data/tables/league/LeagueConfig.h"
#include "modules/copy/CopyRules.h"
#include "modules/result/MatchStatisticsView.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

TEST(CopyRules, TheLastOpenClubCountsOnceItHasAStar) {
    // With three open clubs and stars 1, 3, 0, the third has none yet, so two are passed. An open
    // count of 9 is limited to the two clubs present.
    const struct {
        std::int32_t open;
        std::vector<std::int32_t> stars;
        std::int32_t passed;
    } cases[] = {{0, {0, 0}, 0}, {1, {0, 0}, 0}, {1, {2, 0}, 1}, {3, {1, 3, 0, 0}, 2}, {9, {1, 1}, 2}};
    for (const auto& c : cases) {
        LeagueVo league;
        league.passed = c.open;
        for (const std::int32_t stars : c.stars) league.clubs.emplace_back().stars = stars;
        EXPECT_EQ(passedClubs(league), c.passed) << c.open;
    }
}

TEST(MatchStatistics, BothSidesScorersStandSideBySide) {
    const MatchFigures figures{.home = {.goals = {{"甲", "07'5\""}, {"乙", "52'18\""}}},
                               .away = {.goals = {{"丙", "31'40\""}}}};
    std::string names;
    // Home and away alternate, and the shorter side is filled with empty places.
    for (const auto& place : scorersOf(figures)) names += place.goal ? place.goal->playerName : "-";
    EXPECT_EQ(names, "甲丙乙-");
    EXPECT_EQ(percent(0.505) + percent(0.495) + percent(-0.5), "51%50%0%");
}

}  // namespace
}  // namespace korvale
