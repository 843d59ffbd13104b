#include "data/Account.h"
#include "data/LateResultQueue.h"
#include "data/Notifiers.h"
#include "data/activity/ActivityData.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/session/StateResync.h"
#include "data/squad/FormationData.h"
#include "data/tasks/TaskData.h"
#include "data/user/OpenFunctions.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"

#include "club.pb.h"
#include "match.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;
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
    peer.received = [](PackageIn&) {};
    ActivityData::instance().takeEnergy([hold = Gains::instance().hold()](Outcome) {});
    bool arrived = false;
    net.on<wire::ObtainRspMsg>(scope, [&](const wire::ObtainRspMsg&) { arrived = true; });
    peer.send(CommandTable::answerIds(*wire::ObtainRspMsg::descriptor()).front(), wire::ObtainRspMsg());
    ASSERT_TRUE(until([&] { return arrived; }));

    int told = 0;
    ObtainNotifier::e().onObtain.connect(scope, [&](const Obtained&) { ++told; });
    session.reset();
    EXPECT_EQ(told, 0);
}

// Only the server knows what a lost answer has changed, and what a new day brings.
TEST_F(SessionTest, RequestsSnapshotsAfterLostAnswersAndOnANewDay) {
    wire::EnterGameRspMsg state = account("甲");
    wire::ItemInfo& euro = *state.add_prop_bag();
    euro.set_id(goods::Euro);
    const auto put = [&](std::int32_t count) { euro.set_num(count); };
    const auto shown = [&](std::int32_t count) {
        return until([&] { return BagData::instance().propBag.euro() == count; });
    };
    put(500);
    session.emplace(state);
    const int enter = CommandTable::requestIds(*wire::EnterGameReqMsg::descriptor()).front();
    int told = 0;
    net.on<wire::EnterGameRspMsg>(scope, [&](const wire::EnterGameRspMsg&) { ++told; });
    peer.received = [&, grant = peer.received](PackageIn& package) {
        if (package.code() != enter) return grant(package);
        peer.send(enter, wire::EnterGameRspMsg(state));
    };

    put(300);
    ResyncNotifier::e().onAnswerLost.emit();
    clock.leap += std::chrono::seconds(20);
    EXPECT_TRUE(shown(300));

    // The snapshot already contains the held gains, which must not be applied twice.
    put(400);
    Gains::Hold scene = Gains::instance().hold();
    wire::LeagueSystemTimeRspMsg tomorrow;
    tomorrow.set_sys_time(clock.wallMillis() + ServerClock::day);
    peer.send(CommandTable::answerIds(*tomorrow.GetDescriptor()).front(), std::move(tomorrow));
    EXPECT_TRUE(until([&] { return told == 2; }));
    EXPECT_EQ(BagData::instance().propBag.euro(), 300);
    scene.reset();
    clock.leap += std::chrono::seconds(5);
    EXPECT_TRUE(shown(400));
}

// The snapshot already contains the effects of the request, which must not be applied twice.
TEST_F(SessionTest, AnswersOlderThanTheSnapshotAreNotApplied) {
    struct Purse : Model<Purse> {
        void pay() {
            ask(
                wire::ClubContributionReqMsg(), [this](const wire::ClubContributionRspMsg&) { ++booked; },
                [this](Outcome outcome) { ended = outcome; });
        }
        int booked = 0;
        std::optional<Outcome> ended;
    };
    const wire::EnterGameRspMsg state = account("甲");
    session.emplace(state);
    const int enter = CommandTable::requestIds(*wire::EnterGameReqMsg::descriptor()).front();
    const int pay = CommandTable::requestIds(*wire::ClubContributionReqMsg::descriptor()).front();
    int renewals = 0;
    bool paid = false;
    peer.received = [&, grant = peer.received](PackageIn& package) {
        if (package.code() == pay) return void(paid = true);
        if (package.code() != enter) return grant(package);
        ++renewals;
        peer.send(enter, wire::EnterGameRspMsg(state));
    };
    int renewed = 0;
    ResyncNotifier::e().onResynced.connect(scope, [&] { ++renewed; });

    Purse purse;
    purse.pay();
    EXPECT_TRUE(until([&] { return paid; }));
    ResyncNotifier::e().onAnswerLost.emit();
    clock.leap += std::chrono::seconds(6);
    EXPECT_TRUE(until([&] { return renewed == 1; }));
    peer.send(pay, wire::ClubContributionRspMsg());
    EXPECT_TRUE(until([&] { return purse.ended.has_value(); }));
    EXPECT_EQ(purse.ended, Outcome::noAnswer());
    EXPECT_EQ(purse.booked, 0);
    clock.leap += std::chrono::seconds(6);
    EXPECT_TRUE(until([&] { return renewals == 2; })) << "requests another snapshot";
}

TEST_F(SessionTest, LateSuccessIsReportedOnce) {
    struct Tower : Model<Tower> {
        Tower() {
            ResyncNotifier::e().onStateReceived.connect(
                scope_, [this](const wire::EnterGameRspMsg& state) { height = state.match_step(); });
        }
        void build(Done done) {
            ask(wire::ClubContributionReqMsg(), [this](const wire::ClubContributionRspMsg&) { ++height; },
                std::move(done), {.reportLateSuccess = true, .progressValue = [this] { return height; }});
        }
        std::int32_t height = 0;
    };
    const int build = CommandTable::requestIds(*wire::ClubContributionReqMsg::descriptor()).front();
    enum Step { Answer, State, EmptyState };
    struct Row {
        const char* what;
        std::vector<Step> steps;  // after the timeout
        bool told;
        int height;
    };
    for (const Row& row :
         {Row{"a late answer", {Answer}, true, 1}, Row{"a lost answer, then a snapshot", {State}, true, 1},
          Row{"the request has failed", {EmptyState}, false, 0},
          Row{"a late answer, then a snapshot", {Answer, State}, true, 1},
          Row{"a snapshot, then the answer", {State, Answer}, true, 1},
          Row{"a snapshot without the success, then the answer", {EmptyState, Answer}, true, 0}}) {
        wire::EnterGameRspMsg state = account("甲");
        session.emplace(state);
        bool asked = false;
        int handled = 0;
        peer.received = [&, grant = peer.received](PackageIn& package) {
            if (package.code() != build) return grant(package);
            asked = true;
        };
        net.on<wire::ClubContributionRspMsg>(scope, [&](auto&) { ++handled; });
        Tower tower;
        std::vector<Outcome> outcomes;
        tower.build([&](Outcome outcome) { outcomes.push_back(outcome); });
        EXPECT_TRUE(until([&] { return asked; }));
        clock.leap += std::chrono::seconds(10);
        EXPECT_TRUE(until([&] { return outcomes.size() == 1; }));
        for (const Step step : row.steps) {
            if (step == Answer) {
                peer.send(build, wire::ClubContributionRspMsg());
                EXPECT_TRUE(until([&] { return std::exchange(handled, 0) > 0; }));
                continue;
            }
            state.set_match_step(step == State);
            RequestStamp().markInSnapshot();
            ResyncNotifier::e().onStateReceived.emit(state);
            ResyncNotifier::e().onResynced.emit();
        }
        EXPECT_THAT(outcomes, row.told ? testing::ElementsAreArray({Outcome::noAnswer(), Outcome::lateSuccess()})
                                       : testing::ElementsAreArray({Outcome::noAnswer()}))
            << row.what;
        EXPECT_EQ(tower.height, row.height) << row.what;
    }
}

TEST_F(SessionTest, PaidRequestsAreNotRepeatedWhileTheirOutcomeIsUnknown) {
    struct Purse : Model<Purse> {
        void pay(std::int32_t id, Done done) {
            wire::ClubContributionReqMsg request;
            request.set_id(id);
            ask(
                request, [](const wire::ClubContributionRspMsg&) {}, std::move(done));
        }
    } purse;
    session.emplace(account("甲"));
    const int donate = CommandTable::requestIds(*wire::ClubContributionReqMsg::descriptor()).front();
    int asked = 0;
    peer.received = [&, grant = peer.received](PackageIn& package) {
        if (package.code() != donate) return grant(package);
        ++asked;
    };
    std::vector<Outcome> outcomes;
    const auto pay = [&](int id) { purse.pay(id, [&](Outcome outcome) { outcomes.push_back(outcome); }); };
    pay(1);
    EXPECT_TRUE(until([&] { return asked == 1; }));
    clock.leap += std::chrono::seconds(10);
    EXPECT_TRUE(until([&] { return outcomes.size() == 1; }));

    pay(1), pay(2);
    EXPECT_TRUE(until([&] { return asked == 2 && outcomes.size() == 2; })) << "other purchases are allowed";
    RequestStamp().markInSnapshot();
    pay(1);
    EXPECT_TRUE(until([&] { return asked == 3; })) << "the snapshot has shown the outcome";
}

TEST_F(SessionTest, LateResultsWaitWhileTheQueueIsHeld) {
    session.emplace(account("甲"));
    std::string told;
    const auto tell = [&](char news) { LateResultQueue::post([&told, news] { told += news; }); };
    tell('a');
    EXPECT_EQ(told, "a");
    for (const auto& hold : {&LateResultQueue::hold, &TaskData::hold}) {
        told.clear();
        auto match = hold();
        tell('b'), tell('c');
        clock.leap += std::chrono::seconds(5);
        frames.step();
        EXPECT_EQ(told, "");
        match.reset();
        EXPECT_TRUE(until([&] {
            clock.leap += std::chrono::milliseconds(100);
            return told.size() == 2;
        }));
        EXPECT_EQ(told, "bc");
    }
}

TEST_F(SessionTest, SnapshotsUpdateRecordsInPlace) {
    load(&EquipConfig::parseEquips, "playerEquips", "<e id='31' quality='2'/><e id='32' quality='2'/>");
    wire::EnterGameRspMsg state = account("甲");
    const auto add = [](auto& entry, const char* id, int srcID) { entry.set_id(id), entry.set_srcid(srcID); };
    add(*state.add_players(), "p1", 1);
    add(*state.add_equip_bag(), "e1", 31);
    session.emplace(state);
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
    ResyncNotifier::e().onStateReceived.emit(state);

    EXPECT_EQ(FormationData::instance().findPlayer("p1"), player);
    EXPECT_EQ(player->star, 2);
    EXPECT_EQ(player->equips[0], gloves);
    EXPECT_EQ(gloves->level, 7);
    EXPECT_TRUE(BagData::instance().playerEquipBag.getItem("e2"));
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
