/*
 * Tests the weekly fight of the clubs against a real server whose clock the tests move by orders.
 * The phases follow each other: sign-up, closed, fight on, fight over and sign-up again, and each
 * allows different requests. Changes to the line-up also reach the client as pushes, so the
 * helpers must take care to read the latest one.
 */
#include "data/ErrorCodes.h"
#include "data/club/UnionFightInfo.h"
#include "server/TestClient.h"
#include "server/rivals/ClubFights.h"

#include "club.pb.h"
#include "match.pb.h"
#include "social.pb.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>

using namespace korvale;
using namespace korvale::server;

namespace {

// The values are sent as the type of a sign-up and are also indexes into the lists in userAt(), so
// their order must not change.
enum Battlefield { Master, Huge, Star, Bench };

// anna is a member of the first club.
class ClubFight : public testing::Test {
protected:
    void SetUp() override {
        server.order("clock 2036-01-12T04:00:00");  // a Saturday: all bots have signed up
        // The account is prepared before the log-in, so that the client starts with the finished
        // state.
        server.order("for anna rich");
        anna.logIn("anna");
        annaId = anna.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()).user().user_id();
    }

    // Makes anna chairman.
    void lead() { server.order(fmt::format(R"(for #1 do 83 {{"roleId":1,"userId":{}}})", annaId)); }

    std::int32_t signUp(std::int32_t type, std::int32_t position) {
        wire::ClubSignupReqMsg request;
        request.set_type(type);
        request.set_position(position);
        return anna.ask<wire::ClubSignupRspMsg>(request).err_code();
    }
    std::int32_t move(std::int32_t type, std::int32_t position) {
        wire::ClubSignupMoveReqMsg request;
        request.set_type(type);
        request.set_position(position);
        return anna.ask<wire::ClubSignupMoveRspMsg>(request).err_code();
    }
    // Unlike signUp() and move(), this can name another member and needs the right to do so.
    std::int32_t appoint(std::int32_t user, std::int32_t type, std::int32_t position) {
        wire::ClubSignupChangeReqMsg request;
        request.set_type(type);
        request.set_user_id(user);
        request.set_position(position);
        return anna.ask<wire::ClubSignupChangeRspMsg>(request).err_code();
    }
    // The line-up that anna has received last.
    wire::ClubSignupInfoRspMsg toldPlaces() {
        anna.ask<wire::ClubPreparationRspMsg>(
            wire::ClubPreparationReqMsg());  // earlier pushes arrive before this answer
        // Waits for at least one line-up and then takes those that have already arrived, without
        // waiting, until none is left. The last one is the current state.
        auto last = anna.receive<wire::ClubSignupInfoRspMsg>();
        while (const auto later = anna.receive(146, std::chrono::milliseconds(0)))
            last = static_cast<const wire::ClubSignupInfoRspMsg&>(*later);
        return last;
    }
    // The user in a position; 0: free.
    std::int32_t userAt(int type, std::int32_t position) {
        wire::ClubSignupInfoReqMsg request;
        // Sent without waiting for the direct answer: toldPlaces() reads it together with the
        // pushes. Otherwise an older push could be mistaken for the answer.
        anna.send(request);
        const auto info = toldPlaces();
        // The lists stand in the order of Battlefield. An unknown type makes at() throw.
        const std::array lists{&info.master(), &info.huge_star(), &info.star(), &info.substitute()};
        for (const wire::ClubSignupMember& member : *lists.at(std::size_t(type)))
            if (member.position() == position) return member.user_id();
        return 0;
    }
    // The number of a member's matches among the stars in which he has an opponent.
    std::ptrdiff_t starMatches(const std::string& member) {
        const auto fight = anna.ask<wire::ClubFightRstRspMsg>(wire::ClubFightRstReqMsg());
        return std::ranges::count_if(fight.star(), [&](const wire::ClubFightInfoMsg& match) {
            return match.self_name() == member && !match.enemy_name().empty();
        });
    }
    std::map<std::string, std::int32_t> scores() {
        std::map<std::string, std::int32_t> scores;
        const auto ranking = anna.ask<wire::ClubScoreRankRspMsg>(wire::ClubScoreRankReqMsg());
        for (const wire::ClubScoreRank& club : ranking.ranks()) scores[club.club_name()] = club.score();
        return scores;
    }

    // Declared before the client, so that it is destroyed after it.
    Server server;
    TestClient anna{server};
    std::int32_t annaId = 0;
};

TEST_F(ClubFight, SignUpChecksClubRoleAndTime) {
    TestClient bert(server);
    bert.logIn("bert");
    wire::ClubSignupReqMsg request;
    request.set_type(Star);
    request.set_position(15);
    EXPECT_EQ(bert.ask<wire::ClubSignupRspMsg>(request).err_code(), errors::NoClub);

    const std::int32_t master = userAt(Master, 0);
    ASSERT_NE(master, 0);
    // A bot holds the place of the master. Position 15 is the last among the stars, so 16 doesn't
    // exist.
    EXPECT_EQ(signUp(Master, 0), errors::PlaceTaken);
    EXPECT_EQ(signUp(Star, 16), errors::NoSuchThing);
    // Only someone who has signed up can move. Once anna has a place, a second sign-up is refused
    // and she has to move instead.
    EXPECT_EQ(move(Star, 15), errors::Fault);
    EXPECT_EQ(signUp(Star, 15), 0);
    EXPECT_EQ(signUp(Star, 14), errors::SignedUp);
    EXPECT_EQ(move(Star, 14), 0);
    EXPECT_EQ(userAt(Star, 15), 0);
    EXPECT_EQ(userAt(Star, 14), annaId);
    EXPECT_EQ(appoint(annaId, Master, 0), errors::NoRight);

    // The chairman moves anna, and her client is notified.
    server.order(fmt::format(R"(for #1 do 148 {{"type":2,"userId":{},"position":13}})", annaId));
    // No line-up was requested here, so the matching entry must come from a push.
    EXPECT_EQ(std::ranges::count_if(toldPlaces().star(),
                                    [&](const wire::ClubSignupMember& member) {
                                        return member.user_id() == annaId && member.position() == 13;
                                    }),
              1);
    // Puts her back to position 14, which the exchange below expects.
    server.order(fmt::format(R"(for #1 do 148 {{"type":2,"userId":{},"position":14}})", annaId));

    lead();
    server.order("clock fight.closed");
    EXPECT_EQ(move(Star, 15), errors::SignUpOver);
    // After the sign-up has closed, members can't move any more, but the chairman can still
    // appoint. The two exchange places: anna becomes master and the former master gets position 14
    // among the stars.
    EXPECT_EQ(appoint(annaId, Master, 0), 0);
    EXPECT_EQ(userAt(Master, 0), annaId);
    EXPECT_EQ(userAt(Star, 14), master);
    server.order("clock fight.on");
    // From the start of the fight not even the chairman can change the line-up.
    EXPECT_EQ(appoint(master, Master, 0), errors::FightIsOn);
}

TEST_F(ClubFight, ScoresRankingAndRecordsAgree) {
    lead();
    ASSERT_EQ(signUp(Star, 15), 0);
    ASSERT_EQ(appoint(annaId, Master, 0), 0);
    server.order("clock 2036-01-14T10:30:00");  // until then, further clubs may reach the required level
    // Taken after the clock has moved, so that the clubs in the ranking are the same before and
    // after the fight.
    const auto before = scores();
    const auto next = anna.ask<wire::ClubPreparationRspMsg>(wire::ClubPreparationReqMsg());

    server.order("clock fight.on");
    auto fight = anna.ask<wire::ClubFightRstRspMsg>(wire::ClubFightRstReqMsg());
    // Anna's club is on the left of the announced match, so its opponent is the name on the right.
    EXPECT_EQ(fight.enemy_name(), next.right_name());
    ASSERT_EQ(fight.master_size(), 1);
    EXPECT_EQ(fight.master(0).self_name(), "anna");
    EXPECT_EQ(fight.master(0).battlefield(), "");  // not played yet
    server.order("clock fight.over");
    EXPECT_GT(anna.receive<wire::ClubFightPushInfoRspMsg>().fight_info_size(), 1);

    fight = anna.ask<wire::ClubFightRstRspMsg>(wire::ClubFightRstReqMsg());
    std::int32_t own = 0, other = 0;
    // The substitutes are left out, since they don't add to the score.
    for (const auto* matches : {&fight.master(), &fight.huge(), &fight.star()})
        for (const wire::ClubFightInfoMsg& match : *matches) {
            own += match.self_core();
            other += match.enemy_core();
            // A match has a record exactly if both sides have a player. A missing one shows as a
            // strength of 0.
            EXPECT_EQ(match.battlefield().empty(), match.self_fight() == 0 || match.enemy_fight() == 0);
            if (match.battlefield().empty()) continue;
            wire::BattleProcessReqMsg watch;
            watch.set_battle_id(match.battlefield());
            const auto record = anna.ask<wire::BattleProcessRspMsg>(watch);
            // The record may show the own player on either side. Goals "a" belong to the left
            // user, so they are exchanged if he is the opponent.
            const bool home = record.left_user().name() == match.self_name();
            EXPECT_EQ(home ? record.goal_a_size() : record.goal_b_size(), match.self_fight_core());
            EXPECT_EQ(home ? record.goal_b_size() : record.goal_a_size(), match.enemy_fight_core());
            // Points and goals are different numbers but must name the same winner.
            EXPECT_EQ(match.self_core() > match.enemy_core(), match.self_fight_core() > match.enemy_fight_core());
        }
    // The points are added when the next sign-up opens, not when the fight ends.
    EXPECT_EQ(scores(), before);
    server.order("clock fight.signup");
    auto after = scores();
    EXPECT_EQ(after[next.left_name()], before.at(next.left_name()) + own);
    EXPECT_EQ(after[next.right_name()], before.at(next.right_name()) + other);
    EXPECT_EQ(userAt(Master, 0), 0);  // the line-up has been reset
    // Other mails may arrive first; they are skipped until the one about the fight.
    std::string mail;
    while (!mail.starts_with("联盟战")) mail = anna.receive<wire::MailPushRspMsg>().mail_info().title();

    const auto state = anna.ask<wire::ClubRealTimeRspMsg>(wire::ClubRealTimeReqMsg());
    EXPECT_EQ(state.score(), after[next.left_name()]);
    EXPECT_EQ(state.sign_state(), UnionSignupStateInfo::SIGN_Open);
}

// Bots leave the last positions to players, so that these have opponents. Substitutes move to free positions.
TEST_F(ClubFight, PlayersWhoSignUpGetOpponents) {
    ASSERT_EQ(signUp(Star, 14), 0);
    server.order("for bert rich");
    server.order(R"(for bert do 145 {"type":3,"position":5})");
    // Bert signs up as a substitute only. His matches below are among the stars, so the start of
    // the fight must have moved him there.
    EXPECT_NE(userAt(Bench, 5), 0);
    server.order("clock fight.on");
    EXPECT_EQ(userAt(Bench, 5), 0);
    // Each of the stars plays twice, and both matches must have an opponent.
    EXPECT_EQ(starMatches("anna"), 2);
    EXPECT_EQ(starMatches("bert"), 2);
}

TEST(ClubFightPairings, BotsStayWithoutOpponentBeforePlayers) {
    using Pairings = ClubFights::Pairings;
    // 1001 and 1002 stand for players, the small ids for bots. With five against two, three stay
    // without an opponent, and these have to be the bots 1, 2 and 3.
    const std::vector<std::int32_t> many{1, 1001, 2, 3, 1002}, few{11, 12};
    EXPECT_EQ(ClubFights::pairStars(many, few, 0), (Pairings{{1, 0}, {2, 0}, {3, 0}, {1001, 11}, {1002, 12}}));
    // The sides are exchanged, so the free places (0) are on the left. In round 1 the opponents
    // change as well: 1001 meets 12 instead of 11.
    EXPECT_EQ(ClubFights::pairStars(few, many, 1), (Pairings{{0, 1}, {0, 2}, {0, 3}, {12, 1001}, {11, 1002}}));
    EXPECT_EQ(ClubFights::pairStars({1}, {}, 1), (Pairings{{1, 0}}));
}

}  // namespace
