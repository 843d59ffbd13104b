/*
 * Checks that a Session carries the state of one account and leaves nothing behind for the next. A
 * test builds the log-in message, emplaces the session from it, and then reads the data through
 * the instance() singletons while the session stands. Later states come through the test server:
 * its handler is swapped for one that returns the test's own message, so changing that message
 * changes what the next renewal brings.
 */
#include "data/Account.h"
#include "data/Notifiers.h"
#include "data/StateRenewal.h"
#include "data/UserData.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/squad/FormationData.h"
#include "data/user/ServerClock.h"

#include "match.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::IsEmpty;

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

TEST_F(SessionTest, TheSecondAccountSeesNothingOfTheFirst) {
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
    // This hold lives until the test ends and so outlives the first session; the second account
    // must still start from its own state.
    const Gains::Hold heldAtLogOut = Gains::instance().hold();

    session.reset();
    EXPECT_FALSE(UserData::stands());
    EXPECT_FALSE(FormationData::stands());

    session.emplace(account("乙"));
    EXPECT_EQ(UserData::instance().userInfo.name, "乙");
    EXPECT_EQ(UserData::instance().userInfo.bagCount(BagKind::Player), 0);
    EXPECT_FALSE(UserData::instance().isLeague);
    EXPECT_EQ(BagData::instance().propBag.euro(), 0);
    EXPECT_THAT(FormationData::instance().players(), IsEmpty());
    EXPECT_EQ(FormationData::instance().lineup().players[0], nullptr);
}

// What a request has cost whose answer got lost, and what a new day has brought, only the server knows.
TEST_F(SessionTest, TheStateIsAskedForAgain) {
    wire::EnterGameRspMsg state = account("甲");
    wire::ItemInfo& euro = *state.add_prop_bag();
    euro.set_id(goods::Euro);
    // euro refers into state, so put changes what the server's next answer contains and leaves the
    // client's count alone.
    const auto put = [&](std::int32_t count) { euro.set_num(count); };
    const auto shown = [&](std::int32_t count) {
        return until([&] { return BagData::instance().propBag.euro() == count; });
    };
    put(500);
    session.emplace(state);
    const int enter = CommandTable::requestIds(*wire::EnterGameReqMsg::descriptor()).front();
    int told = 0;
    net.on<wire::EnterGameRspMsg>(scope, [&](const wire::EnterGameRspMsg&) { ++told; });
    // grant copies the fixture's handler before the assignment replaces it, so other requests are
    // still answered as usual.
    peer.received = [&, grant = peer.received](PackageIn& package) {
        if (package.code() != enter) return grant(package);
        peer.send(enter, wire::EnterGameRspMsg(state));
    };

    put(300);
    StateRenewal::instance().renewAfterSilence();
    clock.leap += std::chrono::seconds(20);
    EXPECT_TRUE(shown(300));

    // The new state has gains that a scene still holds back: they must not count twice.
    put(400);
    Gains::Hold scene = Gains::instance().hold();
    wire::LeagueSystemTimeRspMsg tomorrow;
    tomorrow.set_sys_time(clock.wallMillis() + ServerClock::day);
    peer.send(CommandTable::answerIds(*tomorrow.GetDescriptor()).front(), std::move(tomorrow));
    // The first renewal made told 1. The second shows that the new day's state has arrived, so the
    // 300 below is due to the hold and not to a late answer.
    EXPECT_TRUE(until([&] { return told == 2; }));
    EXPECT_EQ(BagData::instance().propBag.euro(), 300);
    // Once the hold is gone the count goes to 400; adding the held 100 to the new state would give
    // 500.
    scene.reset();
    clock.leap += std::chrono::seconds(5);
    EXPECT_TRUE(shown(400));
}

TEST_F(SessionTest, FunctionsOpenByTheLevelOfWhoPlays) {
    load(&UserExpConfig::init, "userExps", "<e level='1' exp='0'/><e level='2' exp='6'/>");
    load(&ModuleOpenConfig::loadTable, "items", "<item id='XT1' level='2' weeks='[1,2,3,4,5,6,0]'/>");
    wire::EnterGameRspMsg state = account("甲");
    session.emplace(state);
    EXPECT_FALSE(ModuleOpenConfig::instance().isFunctionOpen("XT1"));

    wire::ItemInfo& experience = *state.add_prop_bag();
    experience.set_id(goods::UserExp);
    experience.set_num(1'000'000);
    // emplace destroys the first session before it builds the second. The million is far beyond
    // the 6 that level 2 needs, so XT1 opens.
    session.emplace(state);
    EXPECT_TRUE(ModuleOpenConfig::instance().isFunctionOpen("XT1"));
}

}  // namespace
}  // namespace korvale
