/*
 * Follows matches, sweeps and resets of the different kinds of clubs from the request to the state
 * they leave behind. The fixture provides tables, bags and 60 energy; a test makes a request,
 * plays the server's reply and compares energy, challenges left, stars and the frontier. Costs and
 * stars arrive at different moments: the reply settles the cost, and finish() records the stars.
 * One test leaves out the replies and lets the account balance tell what happened.
 */
#include "data/ModelTest.h"
#include "data/bags/BagData.h"
#include "data/bags/EnergyReserve.h"
#include "data/league/CopyData.h"
#include "data/user/UserData.h"

#include "shop.pb.h"

namespace korvale {
namespace {

struct CopyDataTest : ModelTest {
    BagData bags;
    EnergyReserve energy;
    CopyData copies;

    void SetUp() override {
        ModelTest::SetUp();
        // Career club 10 costs 6 energy and allows 5 matches. The elite clubs 30 and 31 cost 12
        // each.
        load(&LeagueConfig::init, "leagues",
             "<l leagueId='1'><clubs><c clubId='10' type='1' consumeEnergy='6' challengeCount='5'/></clubs></l>"
             "<l leagueId='2'><clubs><c clubId='20'/></clubs></l>");
        load(&ExcellentConfig::init, "excellents",
             "<e id='30' consumeEnergy='12'><succeedObtain randomAward='[]' invariableAward='[]'/></e><e id='31' "
             "consumeEnergy='12'><succeedObtain randomAward='[]' invariableAward='[]'/></e>");
        bags.gain(GoodsKind::Base, goods::Energy, 60);
    }

    // Plays one match of a kind other than career up to its end. The callback passes the reply
    // straight to finish(), so stars and frontier are up to date when this method returns.
    void play(CopyKind kind, std::int32_t club, std::int32_t stars) {
        const CopyClub opponent{kind, club, "", ""};
        copies.playCopy(opponent, false,
                        [this](Outcome, const wire::ChallengeOtherClubRspMsg* match) { copies.finish(*match); });
        serverSends<wire::ChallengeOtherClubRspMsg>(
            fmt::format("league_type: {} club_id: {} star_count: {}", int(kind), club, stars));
    }
};

TEST_F(CopyDataTest, CostsApplyWithTheAnswerAndStarsWithFinish) {
    const LeagueClubVo& club = *LeagueConfig::instance().getClub(10);
    int shown = 0;
    // Counts just the callbacks that bring a match. After one error and one success it must be 1.
    copies.playCareer(CopyClub::of(club), false,
                      [&](Outcome, const wire::ChallengeClubRspMsg* match) { shown += match != nullptr; });
    EXPECT_EQ(request(), "ChallengeClubReqMsg league_id: 1 club_id: 10");
    serverSends<wire::ChallengeClubRspMsg>("err_code: 117");
    // A refused match costs neither energy nor a challenge.
    EXPECT_EQ(bags.getItemNum(goods::Energy), 60u);
    EXPECT_EQ(copies.challengesLeft(CopyKind::Career, 10), 5);

    copies.playCareer(CopyClub::of(club), false,
                      [&](Outcome, const wire::ChallengeClubRspMsg* match) { shown += match != nullptr; });
    serverSends<wire::ChallengeClubRspMsg>("star_count: 2 club_id: 10");
    EXPECT_EQ(shown, 1);
    // The reply takes 60 - 6 = 54 energy and 5 - 1 = 4 challenges. The stars stay at 0 until
    // finish(), although the reply already contains them.
    EXPECT_EQ(bags.getItemNum(goods::Energy), 54u);
    EXPECT_EQ(copies.challengesLeft(CopyKind::Career, 10), 4);
    EXPECT_EQ(copies.stars(CopyKind::Career, 10), 0);
    copies.finish(parseMessage<wire::ChallengeClubRspMsg>("star_count: 2 club_id: 10"));
    // A worse result later doesn't lower the stars: 2 stays the best.
    copies.finish(parseMessage<wire::ChallengeClubRspMsg>("star_count: 1 club_id: 10"));
    EXPECT_EQ(copies.stars(CopyKind::Career, 10), 2);
}

TEST_F(CopyDataTest, OnlyVictoriesUseEliteChallengesAndOpenTheNextClub) {
    copies.requestClubs(CopyKind::Elite);
    serverSends<wire::ChallengeOtherClubListRspMsg>("league_type: 1 other_clubs { club_id: 30 fire_count: 3 }");
    const auto left = [&](std::int32_t club) { return copies.challengesLeft(CopyKind::Elite, club); };
    // Zero stars is a defeat. The three challenges stay and the frontier doesn't move.
    play(CopyKind::Elite, 30, 0);
    EXPECT_EQ(left(30), 3);
    EXPECT_EQ(copies.frontier(CopyKind::Elite), 0);
    play(CopyKind::Elite, 30, 3);
    EXPECT_EQ(left(30), 2);
    EXPECT_EQ(copies.frontier(CopyKind::Elite), 1);
    // Club 31 was not in the server's list and starts with three challenges.
    EXPECT_EQ(left(31), 3);

    copies.sweepThree(CopyClub::of(*ExcellentConfig::instance().getExcellent(30)),
                      [](Outcome, const wire::ClubManySweepRspMsg*) {});
    // Three sweeps were asked for, but the reply has two results. These use up the two challenges
    // that the victory left.
    serverSends<wire::ClubManySweepRspMsg>("result { is_succeed: true } result { is_succeed: true }");
    EXPECT_EQ(bags.getItemNum(goods::Energy), 36u);
    EXPECT_EQ(left(30), 0);
}

TEST_F(CopyDataTest, KingClubsShareTheirChallenges) {
    load(&KingConfig::init, "otherClubs",
         "<k id='40' fireCount='2'><succeedAward invariableAward='[]'/></k>"
         "<k id='41' fireCount='2'><succeedAward invariableAward='[]'/></k>");
    const auto left = [&] {
        return std::pair(copies.challengesLeft(CopyKind::King, 40), copies.challengesLeft(CopyKind::King, 41));
    };
    // Before the server's list arrives, the fireCount of the table applies.
    EXPECT_EQ(left(), std::pair(2, 2));
    copies.requestClubs(CopyKind::King);
    serverSends<wire::ChallengeOtherClubListRspMsg>(
        "league_type: 2 other_clubs { club_id: 40 fire_count: 5 } other_clubs { club_id: 41 fire_count: 1 }"
        "other_clubs { club_id: 99 fire_count: 9 }");
    // Both clubs show the shared number 5. Neither the 1 of club 41 nor the 9 of the unknown club
    // 99 replaces it.
    EXPECT_EQ(left(), std::pair(5, 5));
    play(CopyKind::King, 41, 2);
    // The match against club 41 lowers the number for both, 5 - 1 = 4, while stars still belong to
    // a single club.
    EXPECT_EQ(left(), std::pair(4, 4));
    EXPECT_EQ(copies.stars(CopyKind::King, 41), 2);
    EXPECT_EQ(copies.stars(CopyKind::King, 40), 0);
}

TEST_F(CopyDataTest, ResetsRestoreChallengesAtRisingPrices) {
    const UserData user;
    load(&VipConfig::init, "vips", "<v resetExcellentClubCount='2' resetnewclub='1'/>");
    load(&VipConfig::loadTimeBuys, "buys",
         "<b id='100020' price='20' type='6'/><b id='100030' price='50'/><b id='400010' price='10' type='9'/>");
    bags.gain(GoodsKind::Base, goods::Diamonds, 100);
    // One reset of club 30 is already used today, so the count must go on from 1.
    serverSends<wire::EuroEnergyListRspMsg>("elite_count { league_id: 30 count: 1 }");
    const CopyClub elite = CopyClub::of(*tables.excellents.getExcellent(30));
    EXPECT_EQ(copies.resetOf(elite).price, 20);
    copies.buyReset(elite);
    EXPECT_EQ(request(), "BuyEuroEnergyReqMsg id: 30 type: 6");
    serverSends<wire::BuyEuroEnergyRspMsg>();
    EXPECT_EQ(copies.resetOf(elite).used, 2);
    // The second reset raised the count to 2, and with it the price from 20 to 50.
    EXPECT_EQ(copies.resetOf(elite).price, 50);
    EXPECT_EQ(copies.challengesLeft(CopyKind::Elite, 30), 3);

    copies.applyCareer(
        parseMessage<wire::LeagueClubListRspMsg>("league_clubs { league_id: 1 club_id: 10 challenge_times: 5 }"));
    // All 5 challenges of the club are used, which makes a reset worthwhile.
    EXPECT_EQ(copies.challengesLeft(CopyKind::Career, 10), 0);
    copies.buyReset(CopyClub::of(*tables.leagues.getClub(10)));
    serverSends<wire::BuyEuroEnergyRspMsg>();
    EXPECT_EQ(copies.challengesLeft(CopyKind::Career, 10), 5);
    // 100 - 20 for the elite reset - 10 for the career reset = 70.
    EXPECT_EQ(bags.propBag.gold(), 70);
    serverSends<wire::EuroEnergyListRspMsg>();  // the counts of a new day
    EXPECT_EQ(copies.resetOf(elite).used, 0);
}

// Account snapshots contain the costs, but not the challenges and resets of career clubs.
TEST_F(CopyDataTest, CostsShowTheEffectOfCareerRequestsWithoutAnAnswer) {
    const UserData user;
    load(&VipConfig::loadTimeBuys, "buys", "<b id='400010' price='10' type='9'/>");
    const CopyClub club = CopyClub::of(*tables.leagues.getClub(10));
    bags.gain(GoodsKind::Base, goods::Diamonds, 100);
    // The callbacks ignore their arguments, since no reply comes and just the state of the model
    // is compared.
    const std::function<void()> play = [&] { copies.playCareer(club, false, [](Outcome, const auto*) {}); },
                                sweep = [&] { copies.sweepThree(club, [](Outcome, const auto*) {}); },
                                reset = [&] { copies.buyReset(club); };
    // The steps build on each other, so their order matters: the challenges go 5, 4, 3, 0, 0 and
    // back to 5. Here ask sends the request, and change stands for what the server did to the
    // account.
    const struct {
        const char* name;
        std::function<void()> ask, change;
        int left, resets;
    } steps[] = {
        {"a match that the server hasn't played", play, [] {}, 5, 0},
        {"a defeat", play, [&] { bags.spend(goods::Energy, 1); }, 4, 0},
        {"a victory with a new level", play,
         [&] {
             // Energy goes up in this step, so a lower energy can't be the only sign of a played
             // match. The gained experience has to count as well.
             bags.gain(GoodsKind::Base, goods::UserExp, 6);
             bags.gain(GoodsKind::Base, goods::Energy, 4);
         },
         3, 0},
        {"three sweeps", sweep, [&] { bags.spend(goods::Energy, 18); }, 0, 0},
        {"a reset that the server hasn't sold", reset, [] {}, 0, 0},
        {"a reset", reset, [&] { bags.spend(goods::Diamonds, 10); }, 5, 1},
    };
    for (const auto& step : steps) {
        step.ask();
        request();
        // The change must come after the request, because the model can judge the outcome only
        // from a difference since then.
        step.change();
        // Ten seconds pass without a reply. If the balance is unchanged, the request must count as
        // not carried out.
        pass(std::chrono::seconds(10));
        EXPECT_EQ(copies.challengesLeft(CopyKind::Career, 10), step.left) << step.name;
        EXPECT_EQ(copies.resetOf(club).used, step.resets) << step.name;
    }
    // The test itself spent the 10 diamonds. The model must not take them a second time when it
    // recognizes the reset.
    EXPECT_EQ(bags.propBag.gold(), 90);
}

TEST_F(CopyDataTest, JourneyContinuesAfterTheLastBeatenClub) {
    // Club 3 stands first in the table but comes last in the journey, which follows the ids 1, 2,
    // 3.
    load(&EquipmentMatchConfig::loadEquipmentMatches, "equipmentMatchs",
         "<m clubId='3' challengeCount='2'/><m clubId='1'/><m clubId='2'/>");
    EXPECT_EQ(copies.frontier(CopyKind::Journey), 0);
    EXPECT_EQ(copies.challengesLeft(CopyKind::Journey, 3), 2);
    copies.requestClubs(CopyKind::Journey);
    serverSends<wire::ChallengeOtherClubListRspMsg>(
        "league_type: 4 other_clubs { club_id: 1 star_count: 1 } other_clubs { club_id: 2 star_count: 3 }"
        "other_clubs { club_id: 3 fire_count: 1 }");
    // Clubs 1 and 2 have stars, so the frontier is at index 2, which is club 3.
    EXPECT_EQ(copies.frontier(CopyKind::Journey), 2);
    play(CopyKind::Journey, 3, 1);
    // Beating the last club moves the frontier past the end of the three clubs.
    EXPECT_EQ(copies.frontier(CopyKind::Journey), 3);
    // The server's fire_count of 1 replaced the 2 of the table, and the match used it.
    EXPECT_EQ(copies.challengesLeft(CopyKind::Journey, 3), 0);
}

TEST_F(CopyDataTest, PushOpensTheNextClub) {
    serverSends<wire::ActivateClubRspMsg>("league_id: 2 club_id: 20");
    // League 9 is not in the table, so the furthest league stays at 2.
    serverSends<wire::ActivateClubRspMsg>("league_id: 9 club_id: 90");
    EXPECT_EQ(copies.furthestLeagueId(), 2);
    EXPECT_EQ(copies.furthestLeagueIndex(), 1);
}

}  // namespace
}  // namespace korvale
