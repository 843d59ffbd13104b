/*
 * Plays log-ins, log-outs and later snapshots of the account state against a simulated server. A
 * session creates the models from an EnterGameRspMsg, and session.reset() destroys them.
 * SnapshotTest counts the requests that reach the server, withholds answers and moves the clock to
 * see when the client asks for a new snapshot; the euro count shows which snapshot was applied.
 * Messages take a while to arrive, so the tests wait with until() or exchange() before they check.
 */
#include "data/Account.h"
#include "data/Notifiers.h"
#include "data/activity/ActivityData.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/session/StateResync.h"
#include "data/squad/FormationData.h"
#include "data/tasks/TaskData.h"
#include "data/user/GameDays.h"
#include "data/user/OpenFunctions.h"
#include "data/user/UserData.h"

#include "club.pb.h"
#include "match.pb.h"

#include <gmock/gmock.h>

#include <cstdlib>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using namespace std::chrono_literals;

struct SessionTest : AccountTest {
    void SetUp() override {
        AccountTest::SetUp();
        load(&PlayerConfig::parseList, "playerses", "<p id='1' quality='3' place='1'/>");
    }
    static wire::EnterGameRspMsg account(const std::string& name) {
        wire::EnterGameRspMsg state;
        state.mutable_user()->set_nickname(name);
        return state;
    }
};

TEST_F(SessionTest, NextAccountStartsWithoutOldData) {
    wire::EnterGameRspMsg first = account("甲");
    first.mutable_bag_limits()->set_player(60);
    wire::Player& player = *first.add_players();
    player.set_id("p1");
    player.set_srcid(1);
    first.mutable_lineup()->set_form_id(442);
    first.mutable_lineup()->add_players("p1");
    wire::ItemInfo& euro = *first.add_prop_bag();
    euro.set_id(goods::Euro);
    euro.set_num(500);

    session.emplace(first);
    UserData::instance().isLeague = true;
    EXPECT_EQ(BagData::instance().propBag.euro(), 500);
    EXPECT_EQ(FormationData::instance().lineup().players[0], FormationData::instance().findPlayer("p1"));
    // Outlives the session that gave it and is released at the end of the test, when the second
    // account is already loaded.
    const Gains::Hold heldAtLogOut = Gains::instance().hold();

    session.reset();
    EXPECT_FALSE(UserData::exists());
    EXPECT_FALSE(FormationData::exists());

    session.emplace(account("乙"));
    EXPECT_EQ(UserData::instance().userInfo.name, "乙");
    EXPECT_EQ(UserData::instance().userInfo.bagCount(BagKind::Player), 0);
    EXPECT_FALSE(UserData::instance().isLeague);
    EXPECT_EQ(BagData::instance().propBag.euro(), 0);
    EXPECT_THAT(FormationData::instance().players(), IsEmpty());
    EXPECT_EQ(FormationData::instance().lineup().players[0], nullptr);
}

// The request that holds the goods is destroyed with the models, when some are already gone.
TEST_F(SessionTest, LogOutDiscardsNotificationsOfHeldGoods) {
    session.emplace(account("甲"));
    // Without an answer the request stays open, and with it the hold that its callback has
    // captured.
    peer.received = [](PackageIn&) {};
    ActivityData::instance().takeEnergy([hold = Gains::instance().hold()](Outcome) {});
    bool arrived = false;
    net.on<wire::ObtainRspMsg>(scope, [&](const wire::ObtainRspMsg&) { arrived = true; });
    peer.send(CommandTable::answerIds(*wire::ObtainRspMsg::descriptor()).front(), wire::ObtainRspMsg());
    // Otherwise the log-out could come before the goods, and the check below would pass with
    // nothing to discard.
    ASSERT_TRUE(until([&] { return arrived; }));

    int told = 0;
    // Connected while the goods are still held back, so an announcement during the log-out would
    // be counted.
    ObtainNotifier::e().onObtain.connect(scope, [&](const Obtained&) { ++told; });
    session.reset();
    EXPECT_EQ(told, 0);
}

// Sends a request that changes something on the server. An accepted answer counts in booked, and
// the way a request ended is noted in outcomes, so a payment that a snapshot has ended shows up in
// outcomes alone.
struct Purse : Model<Purse> {
    void pay(std::int32_t id = 1) {
        wire::ClubContributionReqMsg request;
        request.set_id(id);
        ask(
            request, [this](const wire::ClubContributionRspMsg&) { ++booked; },
            [this](Outcome outcome) { outcomes.push_back(outcome); });
    }
    int booked = 0;
    std::vector<Outcome> outcomes;
};

struct SnapshotTest : SessionTest {
    wire::EnterGameRspMsg state = account("甲");
    const int enter = CommandTable::requestIds(*wire::EnterGameReqMsg::descriptor()).front();
    const int pay = CommandTable::requestIds(*wire::ClubContributionReqMsg::descriptor()).front();
    int payments = 0, snapshots = 0;  // requested
    bool isSilent = false;            // sends no snapshots
    std::optional<Purse> purse;

    void SetUp() override {
        SessionTest::SetUp();
        // Must precede the session, which is built from this state.
        setEuro(500);
        session.emplace(state);
        purse.emplace();
        // The previous handler still gets the other requests, while payments are counted and stay
        // unanswered. A snapshot copies the state when its request arrives, so a test has to call
        // setEuro() before that.
        peer.received = [&, grant = peer.received](PackageIn& package) {
            if (package.code() == pay) return void(++payments);
            if (package.code() != enter) return grant(package);
            ++snapshots;
            if (!isSilent) peer.send(enter, wire::EnterGameRspMsg(state));
        };
        exchange();  // the models have requested their data
    }
    void setEuro(std::int32_t count) {
        state.clear_prop_bag();
        wire::ItemInfo& euro = *state.add_prop_bag();
        euro.set_id(goods::Euro);
        euro.set_num(count);
    }
    bool showsEuro(std::int32_t count) {
        return until([&] { return BagData::instance().propBag.euro() == count; });
    }
    void sendTime(std::int64_t moment) {
        wire::LeagueSystemTimeRspMsg time;
        time.set_sys_time(moment);
        peer.send(CommandTable::answerIds(*time.GetDescriptor()).front(), std::move(time));
    }
    void beginDay(int daysFromNow) { sendTime(clock.wallMillis() + daysFromNow * ServerClock::day); }
    // Returns when the client has handled all messages that the server has sent before, and the server has received all
    // requests from before the call.
    void exchange() {
        bool answered = false;
        net.call(scope, wire::RankRecordReqMsg(), [&](const wire::RankRecordRspMsg&) { answered = true; });
        EXPECT_TRUE(until([&] { return answered; }));
    }
    // Lets 5 s pass in which nothing is expected to happen.
    void rest() {
        // The first exchange delivers what is still on its way, and the second lets the server
        // receive what the 5 s may have caused.
        exchange();
        pass(5s);
        exchange();
    }
};

// Only the server knows what a lost answer has changed.
TEST_F(SnapshotTest, SnapshotsEndRequestsWithoutAnAnswer) {
    purse->pay();
    EXPECT_TRUE(until([&] { return payments == 1; }));
    // A request may stay open for 30 s: after 25 s nothing happens yet, and 5 s later the client
    // asks for a snapshot.
    pass(25s);
    EXPECT_EQ(snapshots, 0);
    setEuro(300);
    pass(5s);
    EXPECT_TRUE(until([&] { return purse->outcomes.size() == 1; }));
    EXPECT_EQ(purse->outcomes[0], Outcome::noAnswer());
    EXPECT_EQ(BagData::instance().propBag.euro(), 300);

    peer.send(pay, wire::ClubContributionRspMsg());
    EXPECT_TRUE(until([&] { return snapshots == 2; })) << "an even later answer causes another snapshot";
    // The late answer no longer reaches the callbacks of the ended request. What it has changed
    // comes with the second snapshot.
    EXPECT_EQ(purse->booked, 0);
    EXPECT_EQ(purse->outcomes.size(), 1u);
}

TEST_F(SnapshotTest, SnapshotsNeverOverlapWithAChange) {
    purse->pay(1);
    pass(20s);
    purse->pay(2);
    EXPECT_TRUE(until([&] { return payments == 2; }));
    // After this and the rest, the first payment is 40 s old but the second one only 20 s.
    pass(15s);
    rest();
    EXPECT_EQ(snapshots, 0) << "waits for the younger request";

    isSilent = true;
    // Now the second payment reaches its 30 s, and the snapshot is requested but not answered yet.
    pass(10s);
    EXPECT_TRUE(until([&] { return snapshots == 1; }));
    // Sent after the request for the snapshot, so the snapshot may lack its effect and must be
    // dropped.
    purse->pay(3);
    EXPECT_TRUE(until([&] { return payments == 3; }));
    setEuro(1);
    peer.send(enter, wire::EnterGameRspMsg(state));
    rest();
    EXPECT_EQ(BagData::instance().propBag.euro(), 500) << "older than the third payment";
    isSilent = false;
    setEuro(2);
    // Brings the third payment to 35 s. The euro count of 2 tells this snapshot from the dropped
    // one, and it ends the three requests together.
    pass(30s);
    EXPECT_TRUE(showsEuro(2));
    EXPECT_THAT(purse->outcomes, ElementsAre(Outcome::noAnswer(), Outcome::noAnswer(), Outcome::noAnswer()));
}

TEST_F(SnapshotTest, SnapshotsOfANewDayWaitForTheEndOfAMatch) {
    setEuro(400);
    int day = 0;
    // Goods are held back in the first pass and tasks in the second; either hold has to delay the
    // snapshot.
    for (const auto& hold : {&holdGoods, &TaskData::hold}) {
        std::shared_ptr<void> match = hold();
        beginDay(++day);
        rest();
        EXPECT_EQ(snapshots, day - 1);
        match.reset();
        pass(5s);
        EXPECT_TRUE(until([&] { return snapshots == day; }));
        EXPECT_TRUE(showsEuro(400));
    }
}

TEST_F(SnapshotTest, SnapshotsAreRequestedAtMidnightInBeijing) {
    // Separates the local midnight from the one in Beijing, which is 17:00 or 18:00 in Berlin, so
    // a day taken from the local time would fail here.
    setenv("TZ", "Europe/Berlin", 1);
    // Lies two days ahead, so the millisecond before it already belongs to a new day and brings
    // the first snapshot.
    const std::int64_t midnight = startOfDay(dayOf(clock.wallMillis()) + 2);
    sendTime(midnight - 1);
    EXPECT_TRUE(until([&] { return snapshots == 1; }));
    sendTime(midnight);
    EXPECT_TRUE(until([&] { return snapshots == 2; }));
    sendTime(midnight + 12 * ServerClock::hour);  // after midnight in Berlin
    rest();
    EXPECT_EQ(snapshots, 2);
}

// The request holds its goods back until it ends, and it ends with the snapshot.
TEST_F(SnapshotTest, PlayersWhoWaitGetTheirSnapshotDespiteAHold) {
    // Unlike at the start of a day, this hold must not delay the snapshot, or the payment would
    // stay open as long as the scene.
    const Gains::Hold scene = Gains::instance().hold();
    purse->pay();
    EXPECT_TRUE(until([&] { return payments == 1; }));
    setEuro(300);
    pass(30s);
    EXPECT_TRUE(showsEuro(300));
    EXPECT_TRUE(until([&] { return purse->outcomes.size() == 1; }));
}

TEST_F(SessionTest, SnapshotsUpdateRecordsInPlace) {
    load(&EquipConfig::parseEquips, "playerEquips", "<e id='31' quality='2'/><e id='32' quality='2'/>");
    wire::EnterGameRspMsg state = account("甲");
    const auto add = [](auto& entry, const char* id, int srcID) { entry.set_id(id), entry.set_srcid(srcID); };
    add(*state.add_players(), "p1", 1);
    add(*state.add_equip_bag(), "e1", 31);
    session.emplace(state);
    // Kept to compare the pointers later: whoever holds a record must see its new values, so a
    // snapshot has to change it and not replace it.
    const PlayerPtr player = FormationData::instance().findPlayer("p1");
    const auto gloves = BagData::instance().playerEquipBag.getItem("e1");
    std::vector<std::string> news;
    TeamNotifier::e().onUpdatePlayer.connect(scope, [&](const PlayerPtr& changed) { news.push_back(changed->id); });

    add(*state.add_players(), "p2", 1);
    add(*state.add_equip_bag(), "e2", 32);
    state.mutable_players(0)->set_star(2);
    add(*state.mutable_players(0)->add_equips(), "e1", 31);
    state.mutable_players(0)->mutable_equips(0)->set_pos(1);
    state.mutable_equip_bag(0)->set_level(7);
    state.mutable_lineup()->set_form_id(442);
    for (const char* id : {"p2", "p1"}) state.mutable_lineup()->add_players(id);
    state.add_format()->set_id(442);
    state.mutable_format(0)->set_lv(3);
    state.add_tactics_info()->set_id(5);
    state.set_tactics_id(5);
    // Emitted directly, so the update needs no server and is done when emit() returns.
    ResyncNotifier::e().onStateReceived.emit(state);

    EXPECT_EQ(FormationData::instance().findPlayer("p1"), player);
    EXPECT_EQ(player->star, 2);
    // Position 1 in the message is index 0 here, and the worn item is the same object as the one
    // in the bag.
    EXPECT_EQ(player->equips[0], gloves);
    EXPECT_EQ(gloves->level, 7);
    EXPECT_TRUE(BagData::instance().playerEquipBag.getItem("e2"));
    // p2 is new and isn't reported as a change.
    EXPECT_THAT(news, ElementsAre("p1"));
    const LineupInfo& lineup = FormationData::instance().lineup();
    EXPECT_EQ(lineup.players[0], FormationData::instance().findPlayer("p2"));
    EXPECT_EQ(lineup.players[1], player);
    EXPECT_EQ(lineup.formLv, 3);
    EXPECT_EQ(lineup.tacticsId, 5);
    EXPECT_TRUE(lineup.getTactics(5));

    // A level-up of worn gear is reported, too.
    state.mutable_equip_bag(0)->set_level(8);
    ResyncNotifier::e().onStateReceived.emit(state);
    EXPECT_THAT(news, ElementsAre("p1", "p1"));
}

TEST_F(SessionTest, FunctionsOpenByTheLevelOfTheCurrentAccount) {
    load(&UserExpConfig::init, "userExps", "<e level='1' exp='0'/><e level='2' exp='6'/>");
    // Open on all seven days, so the level alone decides, and level 2 needs 6 experience.
    load(&ModuleOpenConfig::loadTable, "items", "<item id='XT1' level='2' weeks='[1,2,3,4,5,6,0]'/>");
    wire::EnterGameRspMsg state = account("甲");
    session.emplace(state);
    EXPECT_FALSE(isFunctionOpen("XT1"));

    wire::ItemInfo& experience = *state.add_prop_bag();
    experience.set_id(goods::UserExp);
    experience.set_num(1'000'000);
    session.emplace(state);
    EXPECT_TRUE(isFunctionOpen("XT1"));
}

}  // namespace
}  // namespace korvale
