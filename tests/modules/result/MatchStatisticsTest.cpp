#include "modules/result/MatchStatisticsView.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

TEST(MatchStatistics, BothSidesScorersStandSideBySide) {
    const MatchFigures figures{.home = {.goals = {{"甲", "07'5\""}, {"乙", "52'18\""}}},
                               .away = {.goals = {{"丙", "31'40\""}}}};
    std::string names;
    for (const auto& place : scorersOf(figures)) names += place.goal ? place.goal->playerName : "-";
    EXPECT_EQ(names, "甲丙乙-");
    EXPECT_EQ(percent(0.505) + percent(0.495) + percent(-0.5), "51%50%0%");
}

}  // namespace
}  // namespace korvale
