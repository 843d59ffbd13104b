/*
 * Runs two clients, anna and bert, against one server object and checks what each of them sees of
 * friends, chat, mail, the ladder, looting, rankings, leagues and clubs. A test's ask sends a
 * request and returns the answer of the named type, while receive takes a message that the server
 * sent on its own. Text orders move the clock or give goods, and visit runs a function on the
 * game's state for what the clients can't do or see. Steps build on each other, so a message that
 * is left unread or read too early changes what later lines get.
 */
#include "data/ErrorCodes.h"
#include "data/Goods.h"
#include "server/TestClient.h"
#include "server/rivals/Opponents.h"
#include "server/rules/Inventory.h"
#include "server/rules/Mail.h"

#include "club.pb.h"
#include "league.pb.h"
#include "match.pb.h"
#include "social.pb.h"
#include "team.pb.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace korvale;
using namespace korvale::server;
using std::chrono::milliseconds;

namespace {

// GoogleTest makes a new fixture object for each test, so each one starts with its own server and
// with both clients logged in.
class Social : public testing::Test {
protected:
    void SetUp() override {
        anna.logIn("anna");
        bert.logIn("bert");
        // The ids come from the answer to entering the game, so this has to follow the login.
        // Tests use them as targets and to recognise senders.
        annaId = anna.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()).user().user_id();
        bertId = bert.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()).user().user_id();
    }

    // Declared before the clients because they are constructed from it. Members are destroyed in
    // reverse order, so the clients also go first.
    Server server;
    TestClient anna{server}, bert{server};
    int annaId = 0, bertId = 0;
};

}  // namespace

// Follows one friendship from request to removal. After each step of one player, the other one's
// message is read, which shows both that it arrived and whom it names.
TEST_F(Social, FriendsAreNotifiedOfEachOthersActions) {
    wire::BuddyAddReqMsg add;
    add.set_target_id(bertId);
    EXPECT_EQ(anna.ask<wire::BuddyAddRspMsg>(add).err_code(), 0);
    EXPECT_EQ(bert.receive<wire::BuddyApplyPushMsg>().buddy_info().name(), "anna");

    wire::BuddyAffirmHandleReqMsg accept;
    accept.add_target_id(annaId);
    // Type 1 accepts the request: anna is then told of her new friend, and asking again is refused
    // because the friendship exists.
    accept.set_handle_type(1);
    EXPECT_EQ(bert.ask<wire::BuddyAffirmHandleRspMsg>(accept).target_id(0), annaId);
    EXPECT_EQ(anna.receive<wire::BuddyPushRspMsg>().buddy_info().buddy_id(), bertId);
    EXPECT_EQ(anna.ask<wire::BuddyAddRspMsg>(add).err_code(), errors::FriendAlready);

    wire::BuddySendEnergyReqMsg give;
    give.add_target_ids(bertId);
    EXPECT_EQ(anna.ask<wire::BuddySendEnergyRspMsg>(give).err_code(), 0);
    EXPECT_EQ(bert.receive<wire::BuddySendEnergyPushMsg>().send_user_id(), annaId);
    // The taker names the sender of the gift. The energy itself comes in a separate message after
    // the answer, and a second try gets an error instead of more goods.
    wire::BuddyAcceptEnergyReqMsg take;
    take.add_target_ids(annaId);
    EXPECT_EQ(bert.ask<wire::BuddyAcceptEnergyRspMsg>(take).err_code(), 0);
    EXPECT_EQ(bert.receive<wire::ObtainRspMsg>().items_size(), 1);
    EXPECT_EQ(bert.ask<wire::BuddyAcceptEnergyRspMsg>(take).err_code(), errors::TakenAlready);

    // Bert removes anna, yet it is her list that is checked: a removal by one side ends the
    // friendship for both.
    wire::BuddyRemoveReqMsg remove;
    remove.set_target_id(annaId);
    bert.ask<wire::BuddyRemoveRspMsg>(remove);
    EXPECT_EQ(anna.receive<wire::BuddyRemovePushMsg>().target_id(), bertId);
    EXPECT_EQ(anna.ask<wire::BuddyListRspMsg>(wire::BuddyListReqMsg()).buddy_info_size(), 0);
}

// Gifts beyond the daily limit stay available.
TEST_F(Social, EnergyGiftsBeyondTheDailyLimitWait) {
    wire::BuddyAddReqMsg add;
    wire::BuddySendEnergyReqMsg give;
    wire::BuddyAcceptEnergyReqMsg take;
    // Both requests are filled here but sent after the loop, so one message covers all 18 bots.
    for (int id = 1; id <= 18; ++id) {  // bots send energy at once, and return gifts
        add.set_target_id(id);
        anna.ask<wire::BuddyAddRspMsg>(add);
        give.add_target_ids(id);
        take.add_target_ids(id);
    }
    EXPECT_EQ(anna.ask<wire::BuddyAcceptEnergyRspMsg>(take).err_code(), 0);
    // 18 gifts of 2 energy each make 36.
    EXPECT_EQ(anna.receive<wire::ObtainRspMsg>().items(0).count(), 36);
    EXPECT_EQ(anna.ask<wire::BuddySendEnergyRspMsg>(give).err_code(), 0);
    EXPECT_EQ(anna.ask<wire::BuddyAcceptEnergyRspMsg>(take).err_code(), 0);
    // The bots have returned anna's gifts, so 18 more are waiting, but only 12 of them are paid
    // out: 12 * 2 = 24. Together with the first 18 that makes 30 gifts on this day.
    EXPECT_EQ(anna.receive<wire::ObtainRspMsg>().items(0).count(), 24);
    const auto friends = anna.ask<wire::BuddyListRspMsg>(wire::BuddyListReqMsg()).buddy_info();
    // The 18 - 12 = 6 gifts over the limit are still marked as not accepted, so they aren't lost.
    EXPECT_EQ(std::ranges::count_if(friends, [](const auto& buddy) { return !buddy.is_accept(); }), 6);
    // Leaves only bot 1 in the request. The request for all 18 succeeded although it was paid in
    // part; one that brings nothing gets an error.
    take.mutable_target_ids()->Truncate(1);
    EXPECT_EQ(anna.ask<wire::BuddyAcceptEnergyRspMsg>(take).err_code(), errors::FriendsEnergyTaken);
}

// Builds a chat message for a channel. The body is JSON packed into a string field, so readers
// have to parse it again. Callers can write nested braces, since a list of pairs that start with a
// string becomes a JSON object.
wire::SendMessageReqMsg saying(int channel, const nlohmann::json& message) {
    wire::SendMessageReqMsg say;
    say.mutable_message_info()->set_message_type(channel);
    say.mutable_message_info()->set_accept_id(-1);
    say.mutable_message_info()->set_message(message.dump());
    return say;
}

TEST_F(Social, ChatIgnoresTheSenderInTheRequest) {
    // Anna claims to be bert. Both clients must get her real id and name, while the text passes
    // unchanged.
    auto say = saying(1, {{"sendId", bertId}, {"sendName", "bert"}, {"text", "hi"}});
    // Sent without waiting for an answer, because the loop reads anna's own copy in the same way
    // as bert's.
    anna.send(say);
    for (TestClient* client : {&anna, &bert}) {
        const auto fired = nlohmann::json::parse(client->receive<wire::AcceptMessageRspMsg>().message_info().message());
        EXPECT_EQ(fired["sendId"], annaId);
        EXPECT_EQ(fired["sendName"], "anna");
        EXPECT_EQ(fired["text"], "hi");
    }
    say.mutable_message_info()->set_message_type(6);  // only the server sends notices
    anna.send(say);
    // That nothing arrives can only be shown by waiting, so the short limit keeps the test fast.
    EXPECT_FALSE(bert.receive(36, milliseconds(50)));
}

TEST_F(Social, FullChatHistoryKeepsTheLatestMessage) {
    std::string much;
    // One emoji of 4 bytes in UTF-8, so the text has 300 * 4 = 1200 bytes.
    for (int i = 0; i < 300; ++i) much += "\xF0\x9F\x98\x80";
    // 31 rounds on two channels make 62 messages, over 74,000 bytes of text, to fill the history.
    for (int i = 0; i < 31; ++i)
        for (const int channel : {1, 5}) {
            auto say = saying(channel, {{"text", much}});
            // Waits for the echo of each message before sending the next, which also keeps them in
            // order.
            anna.ask<wire::AcceptMessageRspMsg>(say);
        }
    auto last = saying(5, {{"text", "help"}});
    anna.ask<wire::AcceptMessageRspMsg>(last);
    const auto fired = bert.ask<wire::OffOnlineMessageRspMsg>(wire::OffOnlineMessageReqMsg());
    // The history may be cut, but not down to a few messages, and the newest one must be at its
    // end.
    ASSERT_GT(fired.message_infos_size(), 10);
    EXPECT_EQ(nlohmann::json::parse(fired.message_infos().rbegin()->message())["text"], "help");
}

TEST_F(Social, MailGoodsAreClaimedOnce) {
    wire::MailListReqMsg list;
    list.set_start_index(0);
    // An end far beyond the size of the mailbox asks for all mails.
    list.set_end_index(9999);
    wire::MailConfirmReqMsg open;
    // Relies on the mail that a new account already has, which is also the one unread mail counted
    // below.
    open.set_mail_id(anna.ask<wire::MailListRspMsg>(list).mail_infos(0).mail_id());
    wire::MailRemoveReqMsg remove;
    remove.add_mail_ids(open.mail_id());
    // The answer reports success even though the mail stays, so only the unread count shows that
    // it was kept.
    EXPECT_EQ(anna.ask<wire::MailRemoveRspMsg>(remove).err_code(), 0);  // unread mails aren't deleted
    EXPECT_EQ(anna.ask<wire::MailUnreadCountRspMsg>(wire::MailUnreadCountReqMsg()).mail_count(), 1);
    EXPECT_EQ(anna.ask<wire::MailConfirmRspMsg>(open).err_code(), 0);
    EXPECT_GT(anna.receive<wire::ObtainRspMsg>().items_size(), 0);
    // Opening the mail again is no error, but no second message with goods may follow.
    EXPECT_EQ(anna.ask<wire::MailConfirmRspMsg>(open).err_code(), 0);
    EXPECT_FALSE(anna.receive(11, milliseconds(50)));
    EXPECT_EQ(anna.ask<wire::MailUnreadCountRspMsg>(wire::MailUnreadCountReqMsg()).mail_count(), 0);
}

// Builds a request to claim the goods of all mails that the client can list. The word template is
// needed in the call because the client's type is deduced, and the compiler would otherwise read
// the bracket as less-than.
wire::MailTakeAccessoryReqMsg takeAll(auto& client) {
    wire::MailListReqMsg list;
    list.set_start_index(0);
    list.set_end_index(9999);
    wire::MailTakeAccessoryReqMsg take;
    // Kept in a variable, since a loop over a field of a temporary answer would outlive the
    // answer.
    const auto box = client.template ask<wire::MailListRspMsg>(list);
    for (const wire::MailInfoMsg& mail : box.mail_infos()) take.add_mail_ids(mail.mail_id());
    return take;
}

TEST_F(Social, ClaimingAllMailsMergesTheirGoods) {
    constexpr MailTemplate mail{"奖金", {"{}", "{}", "{}"}};
    server.visit([&](Game& game) {
        for (int i = 0; i < 3; ++i)
            sendMail(game, *game.accounts.byId(annaId), mail, "", std::vector{GoodsInfo(goods::Diamonds, 10)});
    });
    wire::MailTakeAccessoryReqMsg take = takeAll(anna);
    // The three mails sent above and the one that each new account has.
    EXPECT_EQ(take.mail_ids_size(), 4);
    EXPECT_EQ(anna.ask<wire::MailTakeAccessoryRspMsg>(take).err_code(), 0);
    const auto gain = anna.receive<wire::ObtainRspMsg>();
    ASSERT_EQ(gain.items_size(), 2) << "the same goods are merged";
    // The first mail holds 100 diamonds and 5 of another item, and the three others add 3 * 10
    // diamonds. Adding both counts makes the check independent of the order of the items.
    EXPECT_EQ(gain.items(0).count() + gain.items(1).count(), 130 + 5);
    EXPECT_FALSE(anna.receive(11, milliseconds(50)));
}

// The mailbox keeps 100 mails; the goods of deleted ones move to the others.
TEST_F(Social, FullMailboxKeepsTheGoodsOfDeletedMails) {
    constexpr MailTemplate mail{"奖金", {"{}", "{}", "{}"}};
    server.visit([&](Game& game) {
        for (int i = 0; i < 400; ++i)
            sendMail(game, *game.accounts.byId(annaId), mail, std::string(300, 'x'),
                     std::vector{GoodsInfo(goods::Diamonds, 10)});
    });
    wire::MailTakeAccessoryReqMsg take = takeAll(anna);
    // 401 mails were in play, 400 sent and one from the start, so 301 had to go.
    EXPECT_EQ(take.mail_ids_size(), 100);
    take.add_mail_ids(1);  // a mail that no longer exists
    // The unknown id is passed over, and the other mails are still paid out.
    EXPECT_EQ(anna.ask<wire::MailTakeAccessoryRspMsg>(take).err_code(), 0);
    const auto gain = anna.receive<wire::ObtainRspMsg>();
    ASSERT_EQ(gain.items_size(), 2);
    // 400 * 10 diamonds plus the 100 and 5 of the first mail: nothing is missing, although most
    // mails were deleted.
    EXPECT_EQ(gain.items(0).count() + gain.items(1).count(), 100 + 5 + 4000);
}

TEST_F(Social, RefusesMoreThanThirtyFriends) {
    wire::BuddyAddReqMsg add;
    for (int id = 1; id <= 30; ++id) {  // bots accept at once
        add.set_target_id(id);
        EXPECT_EQ(bert.ask<wire::BuddyAddRspMsg>(add).err_code(), 0);
    }
    add.set_target_id(31);
    EXPECT_EQ(bert.ask<wire::BuddyAddRspMsg>(add).err_code(), errors::FriendsFull);
    // Bert's list is full and anna's is empty, so the refusal has to come from the target's side
    // and carries a different error.
    add.set_target_id(bertId);
    EXPECT_EQ(anna.ask<wire::BuddyAddRspMsg>(add).err_code(), errors::OthersFriendsFull);
}

TEST_F(Social, LadderVictoryTakesTheRivalsRank) {
    const auto before = anna.ask<wire::RankChallengeListRspMsg>(wire::RankChallengeListReqMsg());
    // The last entry is read below, so an empty list must end the test here.
    ASSERT_GT(before.rank_lists_size(), 0);
    wire::RankStartReqMsg challenge;
    challenge.set_target_rank(before.rank_lists(before.rank_lists_size() - 1).rank());
    const auto result = anna.ask<wire::RankStartRspMsg>(challenge);
    const auto after = anna.ask<wire::RankChallengeListRspMsg>(wire::RankChallengeListReqMsg());
    // The match may go either way. With at least one star anna takes the rival's rank, otherwise
    // she keeps her own; the challenge is used up in both cases.
    EXPECT_EQ(after.self_rank().rank(), result.star_count() > 0 ? challenge.target_rank() : before.self_rank().rank());
    EXPECT_EQ(after.challenge_count(), before.challenge_count() - 1);
    challenge.set_target_rank(after.self_rank().rank());
    EXPECT_EQ(anna.ask<wire::RankStartRspMsg>(challenge).err_code(), errors::OwnPlace);
    challenge.set_target_rank(1);  // too far above to be offered
    EXPECT_EQ(anna.ask<wire::RankStartRspMsg>(challenge).err_code(), errors::RankHasMoved);

    server.order("for anna give 9000006 2000");  // unlocks the ladder
    server.order("clock +86400");
    // Other mails may arrive first, so the loop reads on until the title is that of the nightly
    // bonus.
    wire::MailInfoMsg mail;
    while (mail.title() != "今晚的天梯奖金") mail = anna.receive<wire::MailPushRspMsg>().mail_info();
    EXPECT_EQ(readGoods(mail.accessory()).size(), 3u);
}

TEST_F(Social, BotsClimbTheLadder) {
    // Works on the ranking list itself and lets 30 days pass by moving the scheduler, without any
    // client.
    server.visit([](Game& game) {
        constexpr int bots = 8, days = 30;  // several, since one may be unlucky
        auto& places = *game.world<wire::RankingListRspMsg>().mutable_rank_lists();
        const auto placeOf = [&](int bot) {
            // Gives the index in the list, counted from 0. Bot 0 has the id 1, and so on.
            return std::ranges::find(places, bot + 1, &wire::RankUserMsg::id) - places.begin();
        };
        const auto low = [](int bot) { return 130 + 8 * bot; };
        // Counts on bot n standing at index n at first. Bot 0 goes to index 130 and bot 7 to 130 +
        // 8 * 7 = 186, and the targets never overlap with the first eight.
        for (int bot = 0; bot < bots; ++bot) places.SwapElements(bot, low(bot));  // moves the strongest bots down
        for (int day = 1; day <= days; ++day) {
            // 24 hours in milliseconds.
            game.scheduler.set(game.now() + 24 * 3'600'000);
            // After day 1 the bot may stand at 129 at best, after day 30 at 100.
            EXPECT_GE(placeOf(0), low(0) - day) << "at most one rank per day";
        }
        std::ptrdiff_t climbed = 0;
        for (int bot = 0; bot < bots; ++bot) climbed += low(bot) - placeOf(bot);
        // More than 8 * 30 / 2 = 120 ranks in total, which is over half a rank per bot and day.
        EXPECT_GT(climbed, bots * days / 2);
    });
}

TEST_F(Social, ProtectedAccountsCantBeRobbed) {
    // Gives bert the means to pay for his protection.
    server.order("for bert give 9000001 100");
    wire::LootBuySafeReqMsg safety;
    safety.set_id(1);
    EXPECT_EQ(bert.ask<wire::LootBuySafeRspMsg>(safety).err_code(), 0);
    wire::LootBattleReqMsg loot;
    loot.set_user_id(bertId);
    loot.set_debris_id(1080001);
    loot.set_rob_type(1);
    EXPECT_EQ(anna.ask<wire::LootBattleRspMsg>(loot).err_code(), errors::Protected);
    // Two hours later the protection has run out, and the same request goes through.
    server.order("clock +7200");
    EXPECT_EQ(anna.ask<wire::LootBattleRspMsg>(loot).err_code(), 0);
    // Counts the entries of one attacker instead of the whole log, so that visits of bots don't
    // disturb the result.
    const auto attacks = [](TestClient& player, int attacker) {  // bots also attack, at 4:00
        const auto log = player.ask<wire::LootRecordRspMsg>(wire::LootRecordReqMsg());
        return std::ranges::count(log.loot_record(), attacker, &wire::LootRecordMsg::target_id);
    };
    // The refused attempt left no entry, and the attack is logged for the victim only.
    EXPECT_EQ(attacks(bert, annaId), 1);
    EXPECT_EQ(attacks(anna, bertId), 0);
}

TEST_F(Social, PlayersAreOnlyOfferedForPiecesThatTheyHave) {
    // Asks for up to the given number of lists and stops at the first that contains bert. The
    // targets differ from list to list, so one list proves little.
    const auto isOffered = [this](int lists) {
        wire::LootListReqMsg list;
        list.set_debris_id(1080003);
        for (int i = 0; i < lists; ++i) {
            const auto targets = anna.ask<wire::LootListRspMsg>(list).loot_user_infos();
            if (std::ranges::count(targets, bertId, &wire::LootUserInfoMsg::user_id) > 0) return true;
        }
        return false;
    };
    EXPECT_FALSE(isOffered(15));
    server.order("quietly for bert give 1080003 1");
    // A high limit makes it very unlikely to miss him by chance, and costs little since the search
    // ends at the first hit.
    EXPECT_TRUE(isOffered(200));
    server.visit([this](Game& game) {
        // Paying goods needs the context of a request, which act provides for bert's account.
        game.act(*game.accounts.byId(bertId), [](RequestContext& context) {
            for (const int piece : {1080001, 1080002, 1080003}) Inventory(context).pay(piece, 1);
        });
    });
    EXPECT_FALSE(isOffered(15)) << "he has lost his last one";
    server.order("clock +86400");
    EXPECT_EQ(bert.ask<wire::LootRecordRspMsg>(wire::LootRecordReqMsg()).loot_record_size(), 0) << "attacked by a bot";
}

TEST_F(Social, BotsOnlyRobRecentPlayersOfTheTalks) {
    struct Row {
        const char *name, *experience;
        int daysAway;
        bool robbed;
    };
    // Only the player meets both conditions. The newcomer has too little experience, and the
    // absentee was last there a day earlier.
    constexpr Row rows[]{{"newcomer", "10", 0, false}, {"player", "2000", 0, true}, {"absentee", "2000", 1, false}};
    // At noon, because the bots come at 4:00.
    server.visit([](Game& game) { game.scheduler.set(startOfDay(game.today() + 1) + 12 * ServerClock::hour); });
    for (const Row& row : rows) {
        // No client logs in under these names, so the lookups by name below depend on the accounts
        // that these orders act on.
        server.order(fmt::format("quietly for {} give 9000006 {}", row.name, row.experience));
        server.order(fmt::format("quietly for {} give 1080001 1", row.name));
    }
    server.visit([&](Game& game) {
        // Set by hand, after the clock was moved to noon and before the night in which the bots
        // choose their victims.
        for (const Row& row : rows) game.accounts.byName(row.name)->lastDay = game.today() - row.daysAway;
        // 5:00 on the next day, an hour after the bots' visit.
        game.scheduler.set(startOfDay(game.today() + 1) + 5 * ServerClock::hour);
        for (const Row& row : rows) {
            const auto& log = game.part<wire::LootRecordRspMsg>(*game.accounts.byName(row.name));
            EXPECT_EQ(log.loot_record_size() > 0, row.robbed) << row.name;
        }
    });
}

TEST_F(Social, TalksShowTheChanceToWinThePiece) {
    server.order("for anna train 40");  // disconnects the client
    // The new login is needed before anna can ask anything again.
    anna.reconnect();
    anna.logIn("anna");
    server.order("for anna give 3052001 1");  // after the first contract, a victory isn't enough
    wire::LootListReqMsg list;
    list.set_debris_id(1080003);
    std::vector<double> chances;
    // Several lists give more targets, and so a wider range of chances to compare.
    for (int i = 0; i < 5; ++i) {
        const auto answer = anna.ask<wire::LootListRspMsg>(list);
        for (const auto& target : answer.loot_user_infos())
            server.visit([&](Game& game) {
                // Both sides are built as for a real match, so the simulation has the same
                // strengths as the shown chance.
                const Side own = sideOf(game, *game.accounts.byId(annaId)),
                           other = sideOf(game, *game.accounts.byId(target.user_id()));
                constexpr int matches = 400;
                int won = 0;
                for (int match = 0; match < matches; ++match) won += simulateScore(game, own, other).won();
                // The shown chance is 45 times the share of victories: 200 of 400 give 22.5, and
                // anything from 13.5 to 31.5 passes. The decimal point keeps the division from
                // dropping the fraction. Chance in 400 matches shifts the result by only about 1,
                // so 9 leaves ample room.
                EXPECT_NEAR(target.probability(), 45. * won / matches, 9) << other.name;
                chances.push_back(target.probability());
            });
    }
    // Fails if all targets show about the same number, which the wide tolerance above might let
    // through.
    EXPECT_GT(std::ranges::max(chances), 1.5 * std::ranges::min(chances));
}

TEST_F(Social, FirstContractPieceIsAlwaysWon) {
    server.order("for anna train 60");  // disconnects the client
    // Without luck a piece could only come from the special rule for the first contract.
    server.order("luck 0");
    anna.reconnect();
    anna.logIn("anna");
    wire::LootListReqMsg list;
    list.set_debris_id(1080003);
    const auto targets = anna.ask<wire::LootListRspMsg>(list).loot_user_infos();
    // The fourth target is used below, so there must be at least four.
    ASSERT_GT(targets.size(), 3);
    wire::LootBattleReqMsg loot;
    loot.set_user_id(targets[3].user_id());  // the tutorial's target
    loot.set_debris_id(1080003);
    loot.set_rob_type(1);
    EXPECT_EQ(anna.ask<wire::LootBattleRspMsg>(loot).ad_chip(), 1080003);
    wire::AdCompoundReqMsg sign;
    sign.set_ad_card_id(3052001);
    // Once the contract is signed the special rule ends, and the same battle brings no piece,
    // reported as 0.
    EXPECT_EQ(anna.ask<wire::AdCompoundRspMsg>(sign).err_code(), 0);
    EXPECT_EQ(anna.ask<wire::LootBattleRspMsg>(loot).ad_chip(), 0);
}

TEST_F(Social, RankingsShowTheRiseSinceYesterday) {
    // Asks anew at each call, so the ranks before and after the training can be compared.
    const auto own = [this] {
        wire::FightingCapacityRankReqMsg request;
        request.set_version(0);
        return anna.ask<wire::FightingCapacityRankRspMsg>(request).self_rank();
    };
    // Starts a new day first, so that there is a rank of yesterday to compare with.
    server.order("clock +86400");
    const std::int32_t before = own().rank();
    server.order("for anna train 60");  // disconnects the client
    anna.reconnect();
    anna.logIn("anna");
    const auto now = own();
    // Rank 1 is the best, so a better rank is a smaller number, while the change is positive for a
    // rise.
    EXPECT_LT(now.rank(), before);
    EXPECT_GT(now.change_rank(), 0);
}

TEST_F(Social, SecondLeagueSignUpIsRefused) {
    wire::PVPLeagueSignReqMsg sign;
    sign.set_type(1);
    sign.set_league_type(4);
    sign.set_team_type(1);
    EXPECT_EQ(anna.ask<wire::PVPLeagueSignRspMsg>(sign).err_code(), 0);
    EXPECT_EQ(anna.ask<wire::PVPLeagueSignRspMsg>(sign).err_code(), errors::SignedUp);
    const auto board = bert.ask<wire::PVPLeagueSignInfoRspMsg>(wire::PVPLeagueSignInfoReqMsg());
    // Guards the access to the last league, at index 19.
    ASSERT_EQ(board.leagues_size(), 20);
    // A team that signs up is added at the end of its league.
    EXPECT_EQ(board.leagues(19).teams().rbegin()->name(), "anna");
    EXPECT_EQ(anna.ask<wire::CurrentLeagueInfoRspMsg>(wire::CurrentLeagueInfoReqMsg()).league_type(), 4);
    const auto ranks = bert.ask<wire::PVPLeaguePreRankListInfoRspMsg>(wire::PVPLeaguePreRankListInfoReqMsg());
    // Bert hasn't signed up, but his own entry still closes the list that he gets.
    EXPECT_EQ(ranks.teams().rbegin()->user_id(), bertId);
}

TEST_F(Social, BotsJoinClubsAndDonate) {
    wire::ClubCreateReqMsg found;
    found.set_name("晨星会");
    found.set_manifesto("早起的鸟儿有球踢");
    ASSERT_EQ(anna.ask<wire::ClubCreateRspMsg>(found).err_code(), 0);
    // Ten hours are enough for three bots to apply.
    server.order("clock +36000");
    const auto applicants = anna.ask<wire::ClubCheckApplyRspMsg>(wire::ClubCheckApplyReqMsg()).applys();
    ASSERT_EQ(applicants.size(), 3);

    wire::ClubApplyActionReqMsg answer;
    for (const auto& applicant : applicants) {
        answer.set_user_id(applicant.user_id());
        // True for all but the first applicant. It compares addresses, so the loop has to use
        // references; a copy would never match.
        answer.set_is_consent(&applicant != &applicants[0]);
        EXPECT_EQ(anna.ask<wire::ClubApplyActionRspMsg>(answer).err_code(), 0);
    }
    server.order("clock +86400");
    const auto members = anna.ask<wire::ClubMemberListRspMsg>(wire::ClubMemberListReqMsg()).club_members();
    // Anna and the two accepted bots; the refused one stays out.
    ASSERT_EQ(members.size(), 3);
    // After a day both bots have donated, and anna, who did nothing, still has no contribution.
    for (const auto& member : members) EXPECT_EQ(member.contribution() > 0, member.user_id() != annaId);
}

TEST_F(Social, ClubMembersApplyDonateAndChangeRoles) {
    // Before she founds a club, anna gets an error instead of empty data.
    EXPECT_EQ(anna.ask<wire::ClubInfoRspMsg>(wire::ClubInfoReqMsg()).err_code(), errors::NoClub);
    wire::ClubCreateReqMsg found;
    found.set_name("晨星会");
    found.set_manifesto("早起的鸟儿有球踢");
    found.set_icon(3);
    EXPECT_EQ(anna.ask<wire::ClubCreateRspMsg>(found).err_code(), 0);
    EXPECT_EQ(bert.ask<wire::ClubCreateRspMsg>(found).err_code(), errors::ClubNameTaken);
    // A copy, which still holds the id after the club is gone.
    const auto club = anna.ask<wire::ClubInfoRspMsg>(wire::ClubInfoReqMsg()).club_info();
    EXPECT_EQ(club.creator_name(), "anna");

    wire::ClubApplyReqMsg apply;
    apply.set_club_id(club.club_id());
    apply.set_action_type(1);
    EXPECT_EQ(bert.ask<wire::ClubApplyRspMsg>(apply).err_code(), 0);
    EXPECT_EQ(anna.receive<wire::ClubApplyMemberPushRspMsg>().club_members().user_id(), bertId);
    wire::ClubApplyActionReqMsg accept;
    accept.set_user_id(bertId);
    accept.set_is_consent(true);
    // Bert can't let himself in, as he has no club yet. Only then does anna accept him.
    EXPECT_EQ(bert.ask<wire::ClubApplyActionRspMsg>(accept).err_code(), errors::NoClub);
    EXPECT_EQ(anna.ask<wire::ClubApplyActionRspMsg>(accept).err_code(), 0);
    EXPECT_EQ(bert.receive<wire::ClubApplyPassPushRspMsg>().club_id(), club.club_id());

    wire::ClubContributionReqMsg give;
    give.set_id(2);
    EXPECT_EQ(bert.ask<wire::ClubContributionRspMsg>(give).err_code(), 0);
    EXPECT_EQ(anna.receive<wire::ClubContributionPushRspMsg>().day_contribution(), 3);
    // A second donation on the same day is refused, so his contribution stays at 600 below.
    EXPECT_EQ(bert.ask<wire::ClubContributionRspMsg>(give).err_code(), errors::DonatedToday);
    const auto members = anna.ask<wire::ClubMemberListRspMsg>(wire::ClubMemberListReqMsg()).club_members();
    ASSERT_EQ(members.size(), 2);
    // Members are listed with anna first, so bert is at index 1.
    EXPECT_EQ(members[1].contribution(), 600);

    wire::ClubRoleActionReqMsg role;
    // Role 1 hands over the lead. Bert becomes the leader shown in the club's data and then gives
    // the role back to anna.
    role.set_role_id(1);
    role.set_user_id(bertId);
    EXPECT_EQ(anna.ask<wire::ClubRoleActionRspMsg>(role).err_code(), 0);
    EXPECT_EQ(anna.ask<wire::ClubInfoRspMsg>(wire::ClubInfoReqMsg()).club_info().creator_name(), "bert");
    role.set_user_id(annaId);
    EXPECT_EQ(bert.ask<wire::ClubRoleActionRspMsg>(role).err_code(), 0);

    wire::UpdateUserNameReqMsg rename;
    rename.set_name("安娜");
    EXPECT_EQ(anna.ask<wire::UpdateUserNameRspMsg>(rename).err_code(), 0);
    // The club shows the new name at once, so it doesn't keep the one from its founding.
    EXPECT_EQ(bert.ask<wire::ClubInfoRspMsg>(wire::ClubInfoReqMsg()).club_info().creator_name(), "安娜");

    role.set_role_id(2);
    // The request still names anna, and bert is no longer the leader.
    EXPECT_EQ(bert.ask<wire::ClubRoleActionRspMsg>(role).err_code(), errors::NoRight);
    // The leader can't leave while there is another member. Role 2 then puts bert out, after which
    // anna may go and the club is empty.
    EXPECT_EQ(anna.ask<wire::ClubOutRspMsg>(wire::ClubOutReqMsg()).err_code(), errors::NoRight);
    role.set_user_id(bertId);
    EXPECT_EQ(anna.ask<wire::ClubRoleActionRspMsg>(role).err_code(), 0);
    EXPECT_EQ(anna.ask<wire::ClubOutRspMsg>(wire::ClubOutReqMsg()).err_code(), 0);
    server.visit([&](Game& game) {  // the data of an empty club is deleted
        EXPECT_EQ(game.world<wire::ClubLogRspMsg>(club.club_id()).club_logs_size(), 0);
    });

    // Clubs led by bots accept all applicants.
    const auto others = bert.ask<wire::ClubApplyListRspMsg>(wire::ClubApplyListReqMsg()).clubs();
    ASSERT_FALSE(others.empty());
    apply.set_club_id(others[0].club_id());
    // The request still has the action type from above. No approval is needed, and bert is a
    // member at once.
    EXPECT_EQ(bert.ask<wire::ClubApplyRspMsg>(apply).err_code(), 0);
    EXPECT_EQ(bert.ask<wire::ClubInfoRspMsg>(wire::ClubInfoReqMsg()).club_info().club_id(), others[0].club_id());

    // A bot replies after a silence, but not to the next message.
    const auto say = saying(2, {{"text", "hello"}});
    // Takes bert's own echo, so the next message of this type is the bot's reply.
    bert.ask<wire::AcceptMessageRspMsg>(say);
    server.order("clock +10");
    const auto answer = bert.receive<wire::AcceptMessageRspMsg>().message_info();
    // Bots have lower ids than the accounts of players, which tells the reply from a message of
    // anna or bert.
    EXPECT_LT(nlohmann::json::parse(answer.message())["sendId"], annaId);
    bert.ask<wire::AcceptMessageRspMsg>(say);
    server.order("clock +10");
    EXPECT_FALSE(bert.receive(36, milliseconds(50)));
}
