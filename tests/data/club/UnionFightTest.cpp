/*
 * Covers the club fights from the weekly schedule over the match results to the signup slots. The
 * schedule tests are pure calculations on Beijing time. Results are filled from text messages
 * whose times lie a given number of seconds before a fixed moment, since the age of a match
 * decides whether it is shown. The slot tests use the fixture's models: each sends a request, lets
 * the test server answer and reads the changed slots. Requests that were sent are kept as text in
 * asked, which is how reloads are counted.
 */
#include "data/ModelTest.h"
#include "data/bags/BagData.h"
#include "data/club/UnionData.h"
#include "data/club/UnionFightData.h"
#include "data/club/UnionFightTimes.h"
#include "data/user/UserData.h"

#include "club.pb.h"

#include <gmock/gmock.h>

#include <iomanip>
#include <sstream>

namespace korvale {
namespace {

using testing::ElementsAre;

// Converts a time in Beijing. 2027-01-04 is a Monday.
std::int64_t at(const std::string& text) {
    std::tm date{};
    std::istringstream(text) >> std::get_time(&date, "%Y-%m-%dT%H:%M:%S");
    // timegm reads the fields as UTC. Beijing is 8 hours ahead, so these are taken off, and
    // 1970-01-01T08:00:00 gives 0. The result is in milliseconds.
    return (std::int64_t(timegm(&date)) - 8 * 3600) * 1000;
}

TEST(UnionFightTimes, FollowBeijingTime) {
    struct Row {
        const char* time;
        bool signup, fight;
        int next;  // days until the next fight
    };
    // On a fight day signup closes at 19:00:00, the fight runs from 20:01:00 to just before
    // 20:30:00, and signup then opens again. After Wednesday's fight the next one is a day later,
    // and after Thursday's it is Monday, 4 days on. Friday at 20:15 is no fight time, and signup
    // stays open.
    constexpr Row rows[] = {{"2027-01-06T18:59:59", true, false, 0},  {"2027-01-06T19:00:00", false, false, 0},
                            {"2027-01-06T20:00:59", false, false, 0}, {"2027-01-06T20:01:00", false, true, 0},
                            {"2027-01-06T20:29:59", false, true, 0},  {"2027-01-06T20:30:00", true, false, 1},
                            {"2027-01-07T20:30:00", true, false, 4},  {"2027-01-08T20:15:00", true, false, 3},
                            {"2027-01-10T20:15:00", true, false, 1},  {"2027-01-11T07:59:59", true, false, 0}};
    for (const auto& [time, signup, fight, next] : rows) {
        EXPECT_EQ(UnionFightTimes::isSignupOpen(at(time)), signup) << time;
        EXPECT_EQ(UnionFightTimes::isFightTime(at(time)), fight) << time;
        // nextFight returns a day number like dayOf, so the difference is in days and is 0 until
        // the day's own fight has ended.
        EXPECT_EQ(UnionFightTimes::nextFight(at(time)) - dayOf(at(time)), next) << time;
    }
}

constexpr std::int64_t now = 1'000'000'000;

wire::ClubFightInfoMsg match(const std::string& text, std::int64_t secondsAgo) {
    auto told = parseMessage<wire::ClubFightInfoMsg>(text);
    // Sets the match's time relative to the fixed moment, so a row only has to state its age in
    // seconds.
    told.set_time(now - secondsAgo * 1000);
    return told;
}

TEST(UnionFightResult, CountsOnlyFinishedMatches) {
    using Score = UnionFightResultInfo::Score;
    struct Row {
        const char* match;
        std::int64_t secondsAgo;
        Score self, enemy;
    };
    // A match counts once it is more than 60 seconds old: at 61 it has a score, at 60 it doesn't.
    // In a score the points come first, followed by wins, draws and losses. With 9 against 9 the
    // fight cores decide, so 3 to 1 is a win and 2 to 2 a draw. A side without strength loses to
    // the other, and a match with nobody on either side gives no score at all.
    const Row rows[] = {
        {"self_fight: 9 enemy_fight: 9 self_fight_core: 3 enemy_fight_core: 1 self_core: 6", 61, {6, 1}, {0, 0, 0, 1}},
        {"self_fight: 9 enemy_fight: 9 self_fight_core: 3 enemy_fight_core: 1 self_core: 6", 60, {}, {}},
        {"self_fight: 9 enemy_fight: 9 self_fight_core: 2 enemy_fight_core: 2 self_core: 3 enemy_core: 3",
         90,
         {3, 0, 1},
         {3, 0, 1}},
        {"self_fight: 0 enemy_fight: 1200 enemy_core: 6", 61, {0, 0, 0, 1}, {6, 1}},
        {"self_fight: 1200 self_core: 6", 61, {6, 1}, {0, 0, 0, 1}},
        {"", 61, {}, {}},
    };
    for (const auto& [text, secondsAgo, self, enemy] : rows) {
        UnionFightResultInfo result;
        wire::ClubFightRstRspMsg answer;
        *answer.add_master() = match(text, secondsAgo);
        for (int i = 0; i < 2; ++i) {  // repeated answers aren't added up
            result.fill(answer);
            EXPECT_EQ(result.selfScore(now), self) << text;
            EXPECT_EQ(result.enemyScore(now), enemy) << text;
        }
    }
}

TEST(UnionFightResult, ShowsTheLatestRoundOfTheStarBattlefield) {
    UnionFightResultInfo result;
    EXPECT_EQ(result.starRound(now), -1);
    // Writes one sign for each position, with a dash for an empty one, so the length shows the
    // number of positions too.
    const auto fighters = [&](std::int64_t time) {
        std::string names;
        for (const UnionBattleInfo& battle : result.battlesOf(GameDefine::UNION_FIGHT_STAR, time))
            names += battle.self.name.empty() ? "-" : battle.self.name;
        return names;
    };
    wire::ClubFightRstRspMsg answer;
    *answer.add_star() = match("type: 2 position: 0 self_name: 'a'", 300);
    *answer.add_star() = match("type: 2 position: 15 self_name: 'b'", 300);
    *answer.add_star() = match("type: 2 position: 0 sub_type: 1 self_name: 'c'", 100);
    *answer.add_star() = match("type: 2 position: 16 self_name: 'nowhere'", 300);
    result.fill(answer);
    // Before the first match the first round is shown already, not an empty field.
    EXPECT_EQ(fighters(now - 301'000), "a--------------b");  // before the matches
    EXPECT_EQ(fighters(now - 200'000), "a--------------b");
    // A new round replaces the whole field. Position 15 has no match in it and becomes empty
    // instead of still showing "b".
    EXPECT_EQ(fighters(now), "c---------------");
    EXPECT_EQ(result.starRound(now), 1);

    // Has the same round and position as "c" and so takes its place. The earlier round stays as it
    // was.
    result.update(match("type: 2 position: 0 sub_type: 1 self_name: 'C' battlefield: '7'", 100));
    EXPECT_EQ(fighters(now), "C---------------");
    EXPECT_EQ(fighters(now - 200'000), "a--------------b");
}

// The models are members, and fight is created only after the user's id is set. It is declared
// last and therefore destroyed before the models above it.
struct UnionFightDataTest : ModelTest {
    BagData bags;
    UserData user;
    UnionData club;
    std::optional<UnionFightData> fight;

    void SetUp() override {
        ModelTest::SetUp();
        user.userInfo.id = 1;
        fight.emplace();
        club.requestInfo();
        serverSends<wire::ClubInfoRspMsg>("club_info { club_id: 9 max_member: 3 }");
        club.requestDetail();
        serverSends<wire::ClubMemberListRspMsg>("club_members { user_id: 1 user_name: 'self' fight: 700 icon: '3' }");
        fight->requestInfo();
        // Position 16 lies outside the star battlefield, so user 5 gets no slot. Position 5 among
        // the substitutes is higher than the club's 3 members would suggest.
        serverSends<wire::ClubSignupInfoRspMsg>(R"(
            star { user_id: 4 position: 2 } star { user_id: 5 position: 16 } star { user_id: 6 position: 0 }
            huge_star { user_id: 7 position: 0 } substitute { user_id: 8 position: 5 })");
    }
    // Lists the slots in order of position, with 0 for a free one.
    std::vector<std::int32_t> users(std::int32_t type) {
        std::vector<std::int32_t> ids;
        for (const UnionFightMemberInfo& slot : fight->getSlots(type)) ids.push_back(slot.user.id);
        return ids;
    }
};

TEST_F(UnionFightDataTest, TracksPositionsAndFreeSlots) {
    EXPECT_EQ(fight->signedCount(GameDefine::UNION_FIGHT_STAR), 2);
    // Positions 0 and 2 are taken, so the gap at 1 comes before the end of the list.
    EXPECT_EQ(fight->firstFreePosition(GameDefine::UNION_FIGHT_STAR), 1);
    EXPECT_EQ(fight->firstFreePosition(GameDefine::UNION_FIGHT_MASTER), 0);
    EXPECT_THAT(users(GameDefine::UNION_FIGHT_SUBSTITUTES),
                ElementsAre(0, 0, 0, 0, 0, 8));  // a position above the club's old member limit

    fight->signup(GameDefine::UNION_FIGHT_MASTER, 0);
    serverSends<wire::ClubSignupRspMsg>();
    EXPECT_EQ(fight->getSlots(GameDefine::UNION_FIGHT_MASTER)[0].user.name, "self");
    // The member has taken the only slot, and -1 means that none is free.
    EXPECT_EQ(fight->firstFreePosition(GameDefine::UNION_FIGHT_MASTER), -1);
}

TEST_F(UnionFightDataTest, EachAnswerMovesTheMemberOfItsOwnRequest) {
    // Answers arrive in the order of the requests.
    fight->signupChange(GameDefine::UNION_FIGHT_HUGE, 4, 0);
    // Sent while the first change is still unanswered. The answers name no member, so each has to
    // be matched with the oldest open request.
    fight->signupChange(GameDefine::UNION_FIGHT_HUGE, 6, 1);
    serverSends<wire::ClubSignupChangeRspMsg>();
    EXPECT_THAT(users(GameDefine::UNION_FIGHT_HUGE), ElementsAre(4, 0, 0));
    // Slot 0 was taken by user 7, who moves to the star position that user 4 left.
    EXPECT_EQ(users(GameDefine::UNION_FIGHT_STAR)[2], 7);
    serverSends<wire::ClubSignupChangeRspMsg>();
    EXPECT_THAT(users(GameDefine::UNION_FIGHT_HUGE), ElementsAre(4, 6, 0));

    fight->signup(GameDefine::UNION_FIGHT_HUGE, 2);
    serverSends<wire::ClubSignupRspMsg>("err_code: 148");
    // A refused signup must not leave the member in a slot.
    EXPECT_EQ(fight->findMember(1), nullptr);
    // SetUp asked for the positions once, and the refusal asks again. The second request may be
    // sent at once or a little later, so either is accepted.
    const auto count = std::size_t(std::ranges::count(asked, "ClubSignupInfoReqMsg placeholder: 100"));
    EXPECT_TRUE(count == 2 || until([&] { return asked.back() == "ClubSignupInfoReqMsg placeholder: 100"; }));
}

TEST_F(UnionFightDataTest, PushesAndClosingSignupUpdateTheSlots) {
    serverSends<wire::ClubSignupInfoRspMsg>("star { user_id: 4 position: 3 }");  // without a request
    EXPECT_EQ(fight->findMember(4)->position, 3);
    // An answer with an error has no positions, and the known ones must survive it.
    serverSends<wire::ClubSignupInfoRspMsg>("err_code: 104");
    EXPECT_EQ(fight->findMember(4)->position, 3);

    const auto asks = [&] { return std::ranges::count(asked, "ClubSignupInfoReqMsg placeholder: 100"); };
    const auto before = asks();
    // The state changes between these two answers, and only that change may trigger a reload.
    for (const char* state : {"sign_state: 0", "sign_state: 1"}) {
        fight->requestRealTime();
        serverSends<wire::ClubRealTimeRspMsg>(state);
    }
    EXPECT_TRUE(until([&] { return asks() == before + 1; })) << "reloads the positions once";
}

TEST_F(UnionFightDataTest, SortsTheRanking) {
    fight->requestScoreRank();
    serverSends<wire::ClubScoreRankRspMsg>(
        "ranks { club_id: 7 rank: 2 } ranks { club_id: 9 rank: 0 } ranks { club_id: 8 rank: 1 }");
    std::vector<std::int32_t> ids;
    for (const UnionFightRankInfo& entry : fight->rankList()) ids.push_back(entry.clubId);
    EXPECT_THAT(ids, ElementsAre(9, 8, 7));
    // Club 9 is the member's own club, and ranks start at 0.
    EXPECT_EQ(fight->selfRank()->rank, 0);
    fight->requestScoreRank();
    // A new answer replaces the ranking. The own club isn't in it, so there is no own rank any
    // more.
    serverSends<wire::ClubScoreRankRspMsg>("ranks { club_id: 7 }");
    EXPECT_EQ(fight->rankList().size(), 1);
    EXPECT_EQ(fight->selfRank(), nullptr);
}

}  // namespace
}  // namespace korvale
