/*
 * Checks how the career is worked out from the league tables and the server's list of clubs:
 * stars, passed clubs, visible chapters and star awards. Each test loads its own tables first,
 * then passes lists to CopyData through book() and reads the result.
 */
#include "data/ModelTest.h"
#include "data/league/CopyData.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;

struct CareerTest : ModelTest {
    CopyData copies;

    void book(const std::string& clubs) { copies.applyCareer(parseMessage<wire::LeagueClubListRspMsg>(clubs)); }
    std::vector<std::int32_t> visible() const {
        std::vector<std::int32_t> ids;
        for (const LeagueVo* league : copies.getVisibleLeagues()) ids.push_back(league->leagueId);
        return ids;
    }
};

TEST_F(CareerTest, UnknownLeaguesAndClubsAreSkipped) {
    load(&LeagueConfig::init, "leagues",
         "<l leagueId='1'><clubs><c clubId='10' type='1' challengeCount='5'/><c clubId='11'/></clubs></l>"
         "<l leagueId='2'><clubs/></l>");
    const auto career = R"(
        league_clubs { league_id: 1 club_id: 10 star: 9 challenge_times: 2 } league_clubs { league_id: 7 club_id: 1 }
        league_clubs { league_id: 1 club_id: 99 star: 1 } league_clubs { league_id: 2 club_id: 20 })";
    // Applying the same list twice must not count twice: 5 challenges minus 2 used leaves 3, not
    // 1. The 9 stars are cut to 3, and unknown leagues and clubs are skipped.
    book(career);
    book(career);
    const LeagueVo& first = *tables.leagues.getLeague(1);
    EXPECT_EQ(copies.stars(first), 3);
    EXPECT_EQ(copies.challengesLeft(CopyKind::Career, 10), 3);
    EXPECT_EQ(copies.passedClubs(first), 1);
    // The club 20 in the list is unknown, but its league 2 exists and still counts as reached.
    EXPECT_EQ(copies.furthestLeagueIndex(), 1);
    book("");
    // An empty list does not take the reached league back.
    EXPECT_EQ(copies.furthestLeagueId(), 2);
}

TEST_F(CareerTest, ChaptersOfAnotherStyleAppearWhenOneIsReached) {
    load(&LeagueConfig::init, "leagues",
         "<l leagueId='102' bottomStyle='1'><clubs><c clubId='301' type='1'/></clubs></l>"
         "<l leagueId='100'><clubs><c clubId='101' type='1'/></clubs></l>"
         "<l leagueId='101'><clubs><c clubId='201'/></clubs></l>");
    // League 102 has another bottomStyle and stays hidden until one of its clubs is in a list.
    EXPECT_THAT(visible(), ElementsAre(100, 101));
    // Being listed is enough, even without a star.
    book("league_clubs { league_id: 102 club_id: 301 }");
    book("league_clubs { league_id: 101 club_id: 201 star: 1 } league_clubs { league_id: 100 club_id: 101 star: 2 }");
    // The second list no longer mentions league 102, yet it stays visible. The order follows the
    // ids, although the table starts with 102.
    EXPECT_THAT(visible(), ElementsAre(100, 101, 102));
    // Club 301 has the higher id but no star.
    EXPECT_EQ(copies.highestStarredClubId(), 201);
}

TEST_F(CareerTest, LastOpenClubIsPassedOnceItHasAStar) {
    load(&LeagueConfig::init, "leagues",
         "<l leagueId='1'><clubs><c clubId='10' type='1'/><c clubId='11' type='1'/><c clubId='12'/></clubs></l>");
    // Clubs before the last open one count as passed, and the last one joins them with its first
    // star: {1, 3, 0} gives 2 and {1, 3, 1} gives 3. The fourth entry of the last case is club 13,
    // which isn't in the table, so the result stays 3.
    const struct {
        std::vector<int> stars;  // of the open clubs
        std::int32_t passed;
    } cases[] = {{{}, 0}, {{0}, 0}, {{2}, 1}, {{1, 3, 0}, 2}, {{1, 3, 1}, 3}, {{1, 1, 1, 1}, 3}};
    for (const auto& c : cases) {
        std::string clubs;
        for (std::size_t i = 0; i < c.stars.size(); ++i)
            clubs += fmt::format("league_clubs {{ league_id: 1 club_id: {} star: {} }}", 10 + i, c.stars[i]);
        book(clubs);
        EXPECT_EQ(copies.passedClubs(*tables.leagues.getLeague(1)), c.passed) << clubs;
    }
}

TEST_F(CareerTest, StarAwardsCanBeTakenOnce) {
    load(&LeagueConfig::init, "leagues",
         "<l leagueId='100'><clubs><c clubId='1' type='1'/><c clubId='2' type='1'/></clubs></l>");
    load(&LeagueStarAwardConfig::init, "leagueStarAwards",
         "<a id='100' starCount1='2' starCount2='4' starCount3='6'/>");
    const LeagueVo& league = *tables.leagues.getLeague(100);
    EXPECT_FALSE(copies.hasStarAward(league));
    // 3 + 2 = 5 stars reach the awards for 2 and 4, but not the one for 6.
    book("league_clubs { league_id: 100 club_id: 1 star: 3 } league_clubs { league_id: 100 club_id: 2 star: 2 }");
    EXPECT_TRUE(copies.hasStarAward(league));
    copies.requestStarAwards();
    // The award for 2 is taken, and the one for 4 still waits.
    serverSends<wire::LeagueStarAwardRspMsg>("league_star_awards { league_id: 100 now_star_awards: 2 }");
    EXPECT_TRUE(copies.hasStarAward(league));
    copies.takeStarAward(100, 4);
    serverSends<wire::LeagueStarTakeAwardRspMsg>();
    // What remains is the award for 6, and 5 stars are too few for it.
    EXPECT_FALSE(copies.hasStarAward(league));
    EXPECT_FALSE(copies.isStarAwardTaken(100, 6));
}

}  // namespace
}  // namespace korvale
