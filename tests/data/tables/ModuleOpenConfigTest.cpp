/*
 * Fills the opening rules, level tips and leagues from small XML rows, then changes one condition
 * at a time and asks whether a function is open. Level, weekday and guide flags come from
 * callbacks, so changing the captured variables takes effect at the next question without loading
 * again.
 */
#include "data/tables/Load.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(ModuleOpenConfig, opensFunctionsByLevelWeekdayAndCareer) {
    GameTables tables;
    std::int32_t level = 10, weekday = 3;
    tables.moduleOpens.managerLevel = [&] { return level; };
    tables.moduleOpens.weekday = [&] { return weekday; };
    load(&ModuleOpenConfig::loadTable, "items",
         "<i id='XT00600' level='10' weeks='[1,2,3,4,5,6,0]'/><i id='XT00505' level='1' weeks='[1,2,3,4,5]'/>"
         "<i id='XT00402' level='1' copyId='00202' weeks='[1,2,3,4,5,6,0]'/>"
         "<i id='XT01901' level='1' weeks='[1,2,3,4,5,6,0]'/>");
    load(&ModuleOpenConfig::loadLevelTips, "items",
         "<i level='10' moduleId0='XT00505' moduleId1='XT00600' moduleId2='XT00402'/>");
    load(&LeagueConfig::init, "leagues", "<l leagueId='100'><clubs><c clubId='201'/><c clubId='203'/></clubs></l>");
    const auto open = [&](const char* id) { return tables.moduleOpens.isFunctionOpen(id); };

    EXPECT_TRUE(open("XT99999"));
    EXPECT_TRUE(open("XT00600"));
    // The tip row names XT00505 first, but that one opens at level 1; XT00600 is the one whose own
    // level is 10.
    EXPECT_EQ(tables.moduleOpens.getOpenedAtLevel(10), "XT00600");
    level = 9;
    EXPECT_FALSE(open("XT00600"));
    EXPECT_TRUE(open("XT00505"));
    // Weekday 0 is missing from the list of XT00505, so its level alone doesn't open it.
    weekday = 0;
    EXPECT_FALSE(open("XT00505"));
    tables.leagues.setClubStars(100, 201, 3);
    EXPECT_FALSE(open("XT00402"));
    // Three stars in club 201 were not enough; one star in club 203 opens the function.
    tables.leagues.setClubStars(100, 203, 1);
    EXPECT_TRUE(open("XT00402"));
    EXPECT_FALSE(open("XT01901"));  // waits for its guide
    tables.moduleOpens.isFlagSet = [](std::string_view id) { return id == "GD000501"; };
    EXPECT_TRUE(open("XT01901"));

    EXPECT_EQ(tables.moduleOpens.getMinOpenLevel({}), -1);
    // An id without a row counts as level 0, so the minimum of 10 and 0 is 0.
    EXPECT_EQ(tables.moduleOpens.getMinOpenLevel({"XT00600", "XT99999"}), 0);
    EXPECT_THROW(tables.moduleOpens.getLevelTipIds(11), std::out_of_range);
}

}  // namespace
}  // namespace korvale
