/*
 * Follows goods that the server pushes from their arrival to the bags, the squad and the
 * listeners. The test peer sends the messages, Gains books them and announces each one through
 * onObtain, and the fixture collects the announcements in told. A hold pauses this and leaves
 * later messages in a queue, which is worked off in order when the last hold ends. Snapshots take
 * another path: they replace the account's state, and what they add is announced afterwards. The
 * remaining tests cover late answers and listeners that pause or log out in the middle of the
 * queue.
 */
#include "data/Account.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/squad/FormationData.h"
#include "data/user/UserData.h"
#include "protocol/ObtainSource.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct GainsTest : AccountTest {
    // Collects the announcements, not the arrivals: a message that is held back has arrived but
    // isn't in here yet.
    std::vector<Obtained> told;

    void SetUp() override {
        AccountTest::SetUp();
        load(&PlayerConfig::parseList, "playerses", "<p id='1' quality='5' place='1'/>");
        // A player of quality 5 who arrives at level 2 starts with 70 experience, the value of the
        // second row.
        load(&PlayerConfig::loadExpTable, "e",
             "<e playerLevel='1' qualityS='0'/><e playerLevel='2' qualityS='70'/><e playerLevel='3' qualityS='90'/>");
        load(&EquipConfig::parseEquips, "playerEquips", "<e id='31'/>");
        load(&AdCardConfig::parseAdCards, "adCards", "<c id='41' consume='[]'/>");
        // Level 2 begins at 6 experience and level 3 at 12, so 5 isn't enough for a level and 10
        // gives exactly one.
        load(&UserExpConfig::init, "userExps", "<e level='1' exp='0'/><e level='2' exp='6'/><e level='3' exp='12'/>");
        load(&UserExpConfig::loadLevelUpAwards, "awards",
             "<a level='1' obtain='[{\"id\":9000003,\"count\":20},{\"id\":9000013,\"count\":2}]'/>");
        load(&VipConfig::init, "vips", "<v vipLevel='0' vipExp='0'/><v vipLevel='1' vipExp='60'/>");
        session.emplace(wire::EnterGameRspMsg());
        ObtainNotifier::e().onObtain.connect(scope, [this](const Obtained& obtained) { told.push_back(obtained); });
    }

    static wire::ObtainRspMsg message(std::int32_t source = 0) {
        wire::ObtainRspMsg made;
        made.set_source_id(source);
        return made;
    }
    // For goods that are only counted. The overload below takes a unique id instead of a count and
    // makes a single piece at level 2.
    static void add(wire::ObtainRspMsg& message, GoodsKind kind, std::int32_t id, std::int32_t count) {
        wire::ItemMsg& item = *message.add_items();
        item.set_src_id(id);
        item.set_count(count);
        item.set_type(std::int32_t(kind));
    }
    static void add(wire::ObtainRspMsg& message, GoodsKind kind, std::int32_t id, const std::string& uniqueId) {
        wire::UnIdGoodsMsg& piece = *message.add_player_and_equips();
        piece.set_id(uniqueId);
        piece.set_src_id(id);
        piece.set_type(std::int32_t(kind));
        piece.set_level(2);
    }
    // Sends the messages at once, and waits until all have arrived.
    void push(const std::vector<wire::ObtainRspMsg>& messages) {
        std::size_t arrived = 0;
        // Ends with this function, so the listener is gone before its counter is.
        rt::Scope hearing;
        net.on<wire::ObtainRspMsg>(hearing, [&](auto&) { ++arrived; });
        for (const wire::ObtainRspMsg& each : messages) peer.send(11, wire::ObtainRspMsg(each));
        // A failed ASSERT leaves only this helper, and the calling test goes on.
        ASSERT_TRUE(until([&] { return arrived == messages.size(); }));
    }
    // The tests number their messages through the source id, so this list shows which were
    // announced and in what order.
    std::vector<std::int32_t> sources() const {
        std::vector<std::int32_t> all;
        for (const Obtained& each : told) all.push_back(each.sourceId);
        return all;
    }
};

// One message mixes good and bad entries. A negative count, an unknown kind, a repeated unique id
// and pieces without a table row are each skipped, and the entries around them are still booked.
// They all end up in one announcement.
TEST_F(GainsTest, AppliesValidGoodsAndNotifiesOnce) {
    wire::ObtainRspMsg gains = message();
    add(gains, GoodsKind::Item, 11, 2);
    add(gains, GoodsKind::Item, 12, -5);
    add(gains, GoodsKind(77), 13, 1);
    add(gains, GoodsKind::Base, goods::Euro, 100);
    add(gains, GoodsKind::Player, 1, "p1");
    add(gains, GoodsKind::Player, 1, "p1");
    add(gains, GoodsKind::Player, 99, "p2");
    add(gains, GoodsKind::Equip, 98, "e1");
    add(gains, GoodsKind::Equip, 31, "e2");
    add(gains, GoodsKind::AdCard, 41, "a1");

    const BagData& bags = BagData::instance();
    // The card is the last entry of the message, yet it must be in its bag when the item listener
    // runs. Listeners are therefore called only after the whole message is booked.
    BagNotifier::e().onUpdateItemBg.connect(scope, [&](std::int32_t) { EXPECT_TRUE(bags.adCardBag.getItem("a1")); });
    push({gains});

    ASSERT_EQ(told.size(), 1u);
    std::vector<std::string> ids;
    for (const GoodsInfo& goods : told[0].goods) ids.push_back(goods.id);
    // Counted goods show their table id as text, and single pieces show their unique id. "p1" was
    // sent twice and appears once.
    EXPECT_THAT(ids, ElementsAre("11", "9000002", "p1", "e2", "a1"));
    EXPECT_EQ(bags.getItemNum(11), 2u);
    EXPECT_EQ(bags.propBag.euro(), 100);
    EXPECT_EQ(bags.playerEquipBag.getItem("e2")->level, 2);
    ASSERT_EQ(FormationData::instance().players().size(), 1u);
    EXPECT_EQ(FormationData::instance().findPlayer("p1")->rawExp, 70);
}

TEST_F(GainsTest, ReportsLevelUps) {
    rt::Signal<std::int32_t>& up = UserNotifier::e().onUserLvUpgrade;
    std::vector<std::int32_t> levels;
    up.connect(scope, [&](std::int32_t level) { levels.push_back(level); });
    BagData::instance().gain(GoodsKind::Base, goods::Energy, 50);

    wire::ObtainRspMsg gains = message(ObtainSource::LEAGUE);
    add(gains, GoodsKind::Base, goods::UserExp, 5);
    // The first message brings 5 experience, which is below 6. The second makes it 10, so only
    // that one reports a level-up.
    push({gains, gains});
    EXPECT_THAT(levels, ElementsAre(2));
    ASSERT_EQ(told.size(), 2u);
    EXPECT_FALSE(told[0].levelUp);
    ASSERT_TRUE(told[1].levelUp);
    EXPECT_EQ(told[1].levelUp->from, 1);
    EXPECT_EQ(told[1].levelUp->to, 2);
    EXPECT_EQ(told[1].levelUp->energy, 30);
}

// Goods from a lost answer are only visible in the next snapshot.
TEST_F(GainsTest, ReportsUnknownGoodsOfASnapshotAsAGain) {
    wire::EnterGameRspMsg state;
    const auto put = [&](std::int32_t id, std::int32_t count) {
        wire::ItemInfo& item = *state.add_prop_bag();
        item.set_id(id);
        item.set_num(count);
    };
    put(goods::Euro, 100), put(goods::Diamonds, 50), put(goods::Energy, 20);
    // The session starts from the same state that the first renewal delivers, so there is no
    // difference to report.
    session.emplace(state);
    const auto renew = [&] {
        // The step that replaces the state is passed in, so the account can be compared before and
        // after it.
        Gains::instance().applySnapshot([&] { ResyncNotifier::e().onStateReceived.emit(state); });
    };
    renew();
    EXPECT_THAT(told, IsEmpty());

    state.clear_prop_bag();
    // Euro rises by 30 and is reported. Diamonds fall by 10, and a loss isn't a gain. Energy rises
    // by 50, but the 6 experience bring level 2, so the energy is reported with the level-up and
    // not among the goods.
    put(goods::Euro, 130), put(goods::Diamonds, 40), put(goods::Energy, 70), put(goods::UserExp, 6);
    wire::Player& player = *state.add_players();
    player.set_id("p1");
    player.set_srcid(1);
    renew();
    ASSERT_EQ(told.size(), 1u);
    // The map sorts by id, so the check doesn't depend on the order in which the goods were found.
    std::map<std::int32_t, std::uint32_t> goods;
    for (const GoodsInfo& each : told[0].goods) goods[each.srcID] = each.num;
    EXPECT_THAT(goods, ElementsAre(std::pair{1, 1u}, std::pair{goods::Euro, 30u}, std::pair{goods::UserExp, 6u}));
    ASSERT_TRUE(told[0].levelUp);
    EXPECT_EQ(told[0].levelUp->to, 2);
    EXPECT_EQ(told[0].levelUp->energy, 50);
}

// The server sends an answer's goods right after it. If the request had already ended, a snapshot contains them.
TEST_F(GainsTest, IgnoresGoodsThatASnapshotContains) {
    peer.received = [](PackageIn&) {};  // sends no snapshot, which would replace the goods
    wire::ObtainRspMsg gains = message();
    add(gains, GoodsKind::Base, goods::Euro, 5);
    // From here on, pushed goods count as part of the coming snapshot and are not booked.
    net.answeredTooLate.emit();
    push({gains});
    EXPECT_EQ(BagData::instance().propBag.euro(), 0);
    // One second and one frame later the same message is booked again, so goods are ignored only
    // for a limited time.
    clock.leap += std::chrono::seconds(1);
    frames.step();
    push({gains});
    EXPECT_EQ(BagData::instance().propBag.euro(), 5);
}

// The screen that would have shown the players has no answer, so they need a reward panel.
TEST_F(GainsTest, SnapshotsBookHeldGoodsAndAnnounceThemOnce) {
    Gains::Hold scene = Gains::instance().hold();
    wire::ObtainRspMsg gains = message(ObtainSource::SCOUT_FREE_CA);
    add(gains, GoodsKind::Base, goods::Euro, 5);
    push({gains});
    // A hold delays the booking as well as the announcement.
    EXPECT_EQ(BagData::instance().propBag.euro(), 0);
    wire::EnterGameRspMsg state;
    wire::ItemInfo& euro = *state.add_prop_bag();
    euro.set_id(goods::Euro);
    // The snapshot's 5 Euro already include the held ones. The balance must be 5 after it and not
    // 10.
    euro.set_num(5);
    Gains::instance().applySnapshot([&] { ResyncNotifier::e().onStateReceived.emit(state); });
    EXPECT_EQ(BagData::instance().propBag.euro(), 5);
    // The hold is still open, so the snapshot settles the balance but announces nothing.
    EXPECT_THAT(told, IsEmpty());
    // Has to run before the release, because it changes the source under which the waiting goods
    // are announced.
    showHeldGoodsInPanel();
    scene.reset();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_TRUE(ObtainSource::hasRewardPanel(told[0].sourceId));
    EXPECT_EQ(BagData::instance().propBag.euro(), 5);
}

TEST_F(GainsTest, HoldsPauseGainsUntilTheyAreReleased) {
    Gains& gains = Gains::instance();
    using Hold = Gains::Hold;
    // Every way in which a hold can end has to resume the gains, including those where nobody
    // releases it explicitly.
    const std::pair<const char*, std::function<void(Hold&)>> ends[] = {
        {"released", [](Hold& hold) { hold.reset(); }},
        {"replaced", [](Hold& hold) { hold = nullptr; }},
        {"owner throws an exception",
         [](Hold& hold) {
             // Unwinding destroys the moved hold, and the exception goes no further than this
             // call.
             rt::guarded([&] {
                 const Hold owned = std::move(hold);
                 throw std::runtime_error("a scene breaks off");
             });
         }},
        {"screen closes",
         [](Hold& hold) {
             rt::Scope screen;
             // The exchange empties the caller's hold. If it kept its share, closing the screen
             // wouldn't end the pause.
             screen.atEnd([held = std::exchange(hold, nullptr)] {});
         }},
        {"request is refused",
         [this](Hold& hold) {
             refusal = 102;
             wire::UserUseItemReqMsg request;
             request.set_item_id(11);
             // A refusal doesn't run this callback but destroys it, and the captured hold goes
             // with it. That happens when the answer arrives, so this case has to wait.
             net.call(scope, request, [held = std::exchange(hold, nullptr)](const wire::UserUseItemRspMsg&) {});
             EXPECT_TRUE(until([&] { return !told.empty(); }));
         }},
    };
    for (const auto& [how, end] : ends) {
        told.clear();
        Hold hold = gains.hold();
        Hold second = gains.hold();
        push({message(1), message(2), message(3)});
        EXPECT_THAT(told, IsEmpty()) << how;
        // One of two holds is still open, so the gains stay paused.
        second.reset();
        EXPECT_THAT(told, IsEmpty()) << how;
        end(hold);
        EXPECT_THAT(sources(), ElementsAre(1, 2, 3)) << how;
    }
}

TEST_F(GainsTest, ListenersMayPauseTheNextGain) {
    Gains::Hold hold = Gains::instance().hold();
    push({message(1), message(2)});
    // The listener takes a new hold while the reset below is still working off the queue. The
    // second message must then wait for the second reset.
    ObtainNotifier::e().onObtain.once(scope, [&](const Obtained&) { hold = Gains::instance().hold(); });
    hold.reset();
    EXPECT_THAT(sources(), ElementsAre(1));
    hold.reset();
    EXPECT_THAT(sources(), ElementsAre(1, 2));
}

TEST_F(GainsTest, ListenersMayLogOut) {
    Gains::Hold hold = Gains::instance().hold();
    // Ends the session, and with it the queue, while the first message is being announced. The
    // second message must not follow.
    ObtainNotifier::e().onObtain.once(scope, [&](const Obtained&) { session.reset(); });
    push({message(1), message(2)});
    hold.reset();
    EXPECT_THAT(sources(), ElementsAre(1));

    session.emplace(wire::EnterGameRspMsg());
    ObtainNotifier::e().onObtain.once(scope, [&](const Obtained&) { session.reset(); });
    // Without a hold the message is announced on arrival, so this covers a logout outside of a
    // release.
    push({message(3)});
    EXPECT_THAT(sources(), ElementsAre(1, 3));
    session.emplace(wire::EnterGameRspMsg());
    hold = Gains::instance().hold();
    push({message(4)});
    session.reset();  // queued goods are discarded with the account
    // The hold outlives the account it belonged to, and releasing it then has no effect.
    hold.reset();
    EXPECT_THAT(sources(), ElementsAre(1, 3));
}

}  // namespace
}  // namespace korvale
