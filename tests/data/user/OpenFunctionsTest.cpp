/*
 * Checks when a function counts as open, with small tables for levels, weekdays, clubs and guides.
 * The steps build on each other: experience raises the level, the server time picks the weekday,
 * and beaten clubs and guide flags open the rest. Moving a step changes what the later ones find.
 */
#include "data/Functions.h"
#include "data/ModelTest.h"
#include "data/bags/BagData.h"
#include "data/league/CopyData.h"
#include "data/user/GuideFlags.h"
#include "data/user/OpenFunctions.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"

#include "account.pb.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

struct OpenFunctionsTest : ModelTest {
    BagData bags;
    UserData user;
    CopyData copies;
    GuideFlags flags;
};

TEST_F(OpenFunctionsTest, DependOnLevelWeekdayCareerAndGuide) {
    load(&UserExpConfig::init, "userExps", "<e level='9' exp='0'/><e level='10' exp='6'/>");
    load(&ModuleOpenConfig::loadTable, "items",
         "<i id='XT00600' level='10' weeks='[1,2,3,4,5,6,0]'/><i id='XT00505' level='1' weeks='[1,2,3,4,5]'/>"
         "<i id='XT00402' level='1' copyId='00202' weeks='[1,2,3,4,5,6,0]'/>"
         "<i id='XT01901' level='1' copyId='00203' weeks='[1,2,3,4,5,6,0]'/>");
    load(&ModuleOpenConfig::loadLevelTips, "items",
         "<i level='10' moduleId0='XT00505' moduleId1='XT00600' moduleId2='XT00402'/>");
    load(&LeagueConfig::init, "leagues",
         "<l leagueId='100'><clubs><c clubId='201'/><c clubId='203'/><c clubId='204'/></clubs></l>");
    // Timestamp 0 is 1 January 1970, a Thursday, and three days later it's Sunday. The weeks lists
    // write Sunday as 0, which XT00505 leaves out.
    constexpr std::int64_t thursday = 0, sunday = 3 * ServerClock::day;  // in 1970

    // A function without a row isn't restricted.
    EXPECT_TRUE(isFunctionOpen("XT99999"));
    EXPECT_FALSE(isFunctionOpen("XT00600"));
    // Level 10 starts at 6 experience, so this gain lifts the user from 9 to 10.
    bags.gain(GoodsKind::Base, goods::UserExp, 6);
    EXPECT_TRUE(isFunctionOpen("XT00600"));
    // The tip row lists three functions, but only XT00600 has level 10 in its own row.
    EXPECT_EQ(getOpenedAtLevel(10), "XT00600");

    timers.setServerTimestamp(thursday);
    EXPECT_TRUE(isFunctionOpen("XT00505"));
    timers.setServerTimestamp(sunday);
    EXPECT_FALSE(isFunctionOpen("XT00505"));

    copies.applyCareer(
        parseMessage<wire::LeagueClubListRspMsg>("league_clubs { league_id: 100 club_id: 201 star: 1 }"));
    EXPECT_FALSE(isFunctionOpen("XT00402"));
    // Club 202 isn't in the league's list. Beating 203 is enough to open the function that asks
    // for 00202.
    copies.finish(parseMessage<wire::ChallengeClubRspMsg>("club_id: 203 star_count: 1"));
    EXPECT_TRUE(isFunctionOpen("XT00402"));

    EXPECT_FALSE(isFunctionOpen("XT01901")) << "opened by its guide";
    flags.request();
    serverSends<wire::UserGuideRspMsg>("guide_str: '0000001'");
    EXPECT_TRUE(isFunctionOpen("XT01901"));
    // With the flag cleared, the beaten club 203 alone doesn't open the function; club 204 does.
    flags.setFlag(guides::journey, false);
    EXPECT_FALSE(isFunctionOpen("XT01901"));
    copies.finish(parseMessage<wire::ChallengeClubRspMsg>("club_id: 204 star_count: 1"));
    EXPECT_TRUE(isFunctionOpen("XT01901")) << "opened by beating the next club";
}

}  // namespace
}  // namespace korvale
