#include "data/ModelTest.h"
#include "data/bags/BagData.h"
#include "data/bags/EnergyReserve.h"
#include "data/league/CopyData.h"
#include "data/tables/league/LeagueConfig.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/user/UserData.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

struct CopyDataTest : ModelTest {
    BagData bags;
    EnergyReserve energy;
    CopyData copies;

    void SetUp() override {
        ModelTest::SetUp();
        load(&LeagueConfig::init, "leagues",
             "<l leagueId='1'><clubs><c clubId='10' type='1' consumeEnergy='6' challengeCount='5'/></clubs></l>"
             "<l leagueId='2'><clubs><c clubId='20'/></clubs></l>");
        load(&ExcellentConfig::init, "excellents",
             "<e id='30' consumeEnergy='12'><succeedObtain randomAward='[]' invariableAward='[]'/></e><e id='31' "
             "consumeEnergy='12'><succeedObtain randomAward='[]' invariableAward='[]'/></e>");
        bags.gain(GoodsKind::Base, goods::Energy, 60);
    }
};

TEST_F(CopyDataTest, AMatchIsPaidAtItsAnswerAndBookedWhenItHasBeenSeen) {
    const LeagueClubVo& club = *LeagueConfig::instance().getClub(10);
    int shown = 0;
    copies.playCareer(CopyClub::of(club), false, [&](const wire::ChallengeClubRspMsg&) { ++shown; });
    EXPECT_EQ(request(), "ChallengeClubReqMsg league_id: 1 club_id: 10");
    tell<wire::ChallengeClubRspMsg>("err_code: 117");
    EXPECT_EQ(bags.getItemNum(goods::Energy), 60u);
    EXPECT_EQ(club.challengeTimes, 0);

    copies.playCareer(CopyClub::of(club), false, [&](const wire::ChallengeClubRspMsg&) { ++shown; });
    tell<wire::ChallengeClubRspMsg>("star_count: 2 club_id: 10");
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(bags.getItemNum(goods::Energy), 54u);
    EXPECT_EQ(club.challengeTimes, 1);
    EXPECT_EQ(club.stars, 0);
    copies.finish(make<wire::ChallengeClubRspMsg>("star_count: 2 club_id: 10"));
    copies.finish(make<wire::ChallengeClubRspMsg>("star_count: 1 club_id: 10"));
    EXPECT_EQ(club.stars, 2);
}

TEST_F(CopyDataTest, AnAnswerThatNobodyWaitsForIsBookedAtOnce) {
    const LeagueClubVo& club = *LeagueConfig::instance().getClub(10);
    bool shown = false;
    copies.playCareer(CopyClub::of(club), false, [&](const wire::ChallengeClubRspMsg&) { shown = true; });
    std::optional<std::int32_t> ended;  // asked for later, so it ends no earlier
    copies.takeStarAward(1, 7, [&](std::int32_t errCode) { ended = errCode; });
    request();
    clock.leap += std::chrono::seconds(10);
    EXPECT_TRUE(until([&] { return ended.has_value(); }));
    tell<wire::ChallengeClubRspMsg>("star_count: 0 club_id: 10");
    EXPECT_FALSE(shown);
    EXPECT_EQ(bags.getItemNum(goods::Energy), 59u) << "a defeat costs a sixth";
    EXPECT_TRUE(energy.reserve(6)) << "the next match can begin";
}

TEST_F(CopyDataTest, OnlyVictoriesUseUpAnEliteChallengeAndOpenTheNextClub) {
    copies.requestClubs(CopyKind::Elite);
    tell<wire::ChallengeOtherClubListRspMsg>("league_type: 1 other_clubs { club_id: 30 fire_count: 3 }");
    const ExcellentClubVo &first = *ExcellentConfig::instance().getExcellent(30),
                          &second = *ExcellentConfig::instance().getExcellent(31);
    copies.finish(make<wire::ChallengeOtherClubRspMsg>("league_type: 1 club_id: 30 star_count: 0"));
    EXPECT_EQ(first.leftCount, 3);
    EXPECT_FALSE(second.unlocked);
    copies.finish(make<wire::ChallengeOtherClubRspMsg>("league_type: 1 club_id: 30 star_count: 3"));
    EXPECT_EQ(first.leftCount, 2);
    EXPECT_TRUE(second.unlocked);
    EXPECT_EQ(second.leftCount, 3);

    copies.sweepThree(CopyClub::of(first), [](const CopyData::Sweeps&) {});
    tell<wire::ClubManySweepRspMsg>("result { is_succeed: true } result { is_succeed: true }");
    EXPECT_EQ(bags.getItemNum(goods::Energy), 36u);
    EXPECT_EQ(first.leftCount, 0);
}

TEST_F(CopyDataTest, AClubThatOpensIsBookedWhateverScreenIsUp) {
    tell<wire::ActivateClubRspMsg>("league_id: 2 club_id: 20");
    tell<wire::ActivateClubRspMsg>("league_id: 9 club_id: 90");
    const LeagueConfig& career = LeagueConfig::instance();
    EXPECT_EQ(career.furthestLeagueId(), 2);
    EXPECT_EQ(career.furthestLeagueIndex, 1);
    EXPECT_TRUE(career.isOpen);
}

}  // namespace
}  // namespace korvale
