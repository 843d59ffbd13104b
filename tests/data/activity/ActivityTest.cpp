/*
 * Plays the server's part towards ActivityData and TimedActivities and checks what can be taken,
 * when, and how often. A test typically makes a request, lets serverSends deliver an answer
 * written as message text, and then reads the model. serverSends returns once the client has
 * handled the message, so the checks after it need no further waiting. Tests that depend on the
 * time set the server's clock by hand, which lets them step across noon, midnight or the end of an
 * offer.
 */
#include "data/ModelTest.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/activity/ActivityData.h"
#include "data/activity/TimedActivities.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/user/GameDays.h"
#include "data/user/UserData.h"

#include "account.pb.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <optional>

namespace korvale {
namespace {

using testing::ElementsAre;

constexpr std::int64_t minute = 60'000, hour = 60 * minute;

struct ActivityDataTest : ModelTest {
    BagData bags;
    UserData user;
    ActivityData activities;
    std::int64_t noon = 0;  // in the device's time zone, on the day when daylight saving time begins there

    void SetUp() override {
        ModelTest::SetUp();
        setenv("TZ", "Europe/Berlin", 1);
        constexpr std::int64_t evening = 1'806'256'800'000;  // 2027-03-28, 18:00 UTC
        // Berlin is at UTC+2 by that evening, so noon is 10:00 UTC; ten hours earlier the local
        // clock shows 01:00, not 02:00.
        noon = ServerClock::localHour(evening, 12);
    }
    void setTime(std::int64_t time) { timers.setServerTimestamp(time); }
};

TEST_F(ActivityDataTest, EnergyCanBeTakenOnceAtNoonAndOnceInTheEvening) {
    struct Row {
        std::int64_t now, taken;  // relative to noon
        bool canTake;
        std::int64_t next;
    };
    // The rows fit two local windows, 12:00 to 14:00 and 18:00 to 20:00. At 13:30 a take at 12:10
    // blocks a second one, while a take on the day before doesn't. At 19:00 the take at 12:10 no
    // longer matters, because the evening has its own. A take at 11:00 lies before the first
    // window, so noon still offers one.
    const Row rows[] = {{-10 * hour, -20 * hour, false, 0},  // before the clocks change
                        {-hour, -20 * hour, false, 0},
                        {0, -hour, true, 2 * hour},
                        {90 * minute, 10 * minute, false, 2 * hour},
                        {90 * minute, -24 * hour, true, 2 * hour},
                        {3 * hour, 10 * minute, false, 6 * hour},
                        {7 * hour, 10 * minute, true, 8 * hour},
                        {9 * hour, -24 * hour, false, 12 * hour}};  // at midnight
    for (const Row& row : rows) {
        SCOPED_TRACE(row.now / minute);
        activities.requestGifts();
        setTime(noon + row.now);
        serverSends<wire::ActivityEnergyHistoryRspMsg>(fmt::format("last_take_time: {}", noon + row.taken));
        EXPECT_EQ(activities.canTakeEnergy(), row.canTake);
        EXPECT_NEAR(ActivityData::nextEnergyChange(), noon + row.next, 1);
    }
}

TEST_F(ActivityDataTest, ReportsEnergyFromALostAnswerOnce) {
    int told = 0;
    ObtainNotifier::e().onObtain.connect(scope, [&](const Obtained&) { ++told; });
    const auto toldAfter = [&](std::int64_t taken) {
        activities.requestGifts();
        serverSends<wire::ActivityEnergyHistoryRspMsg>(fmt::format("last_take_time: {}", noon + taken));
        return told;
    };
    EXPECT_EQ(toldAfter(hour), 0) << "taken before log-in";
    setTime(noon + 6 * hour);
    activities.takeEnergy();
    serverSends<wire::TakeActivityEnergyRspMsg>("");
    EXPECT_EQ(toldAfter(6 * hour + 5), 0) << "own request; the server's time differs slightly";
    // The history names a take that no answer has reported, so the client reports it now. told
    // keeps counting over the whole test, so the 1 on the next line means that the same history
    // isn't reported twice.
    EXPECT_EQ(toldAfter(25 * hour), 1);
    EXPECT_EQ(toldAfter(25 * hour), 1);
}

TEST_F(ActivityDataTest, EmitsUsageEventsForSuccessfulRequests) {
    std::vector<std::string> heard;
    rt::Scope scope;
    UsageNotifier::e().onEvent.connect(
        scope, [&](const std::string& event, const std::string& label) { heard.push_back(event + label); });
    for (const std::int64_t after : {hour, 6 * hour}) {
        setTime(noon + after);
        activities.takeEnergy();
        serverSends<wire::TakeActivityEnergyRspMsg>("");
    }
    for (const char* answer : {"err_code: 1", ""}) {
        activities.buyVipLvGift(3);
        serverSends<wire::BuyVipLvGiftRspMsg>(answer);
    }
    EXPECT_THAT(heard, ElementsAre("午间体力领取", "晚间体力领取", "VIP礼包购买vip3礼包"));
}

TEST_F(ActivityDataTest, MonthCardCanBeTakenOnceADay) {
    const std::int64_t midnight = startOfDay(dayOf(noon) + 1), end = midnight + 48 * hour;
    setTime(midnight - hour);
    serverSends<wire::NewBuffPushMsg>(fmt::format("buff {{ buff_id: 5 timeout: {} }}", end));
    EXPECT_FALSE(activities.canTakeMonthCard());
    const auto take = [&](std::int64_t time) {
        serverSends<wire::NewBuffPushMsg>(
            fmt::format("buff {{ buff_id: {} timeout: {} take_time: {} }}", goods::MonthCard, end, time));
    };
    // One minute before midnight still belongs to the old day: half a minute later the card is
    // used up, and at midnight itself it can be taken again.
    take(midnight - minute);
    setTime(midnight - minute / 2);
    EXPECT_FALSE(activities.canTakeMonthCard());
    setTime(midnight);
    EXPECT_TRUE(activities.canTakeMonthCard());
    take(midnight);
    setTime(midnight + 24 * hour - 1);
    EXPECT_FALSE(activities.canTakeMonthCard()) << "the device's midnight doesn't count";
    // The last take was two days ago, but the card is already over at the very moment of its
    // timeout.
    setTime(end);
    EXPECT_FALSE(activities.canTakeMonthCard());
}

TEST_F(ActivityDataTest, HighestPaymentAwardIsSeparateFromTheList) {
    bool complete = false;
    activities.requestGifts([&](Outcome) { complete = true; });
    serverSends<wire::PayTotalAwardConfigRspMsg>(R"(start_time: 5
        award_configs { id: 3 money: 1000 obtains: '[{"id":1}]' } award_configs { id: 1 money: 10 }
        award_configs { id: 2 money: 100 })");
    // The award for 1000 was sent first yet stands apart in money1000Gift, so the list holds ids 1
    // and 2. Award 1 is already taken; award 2 needs 100, and a total of exactly 100 is enough.
    serverSends<wire::TakePayTotalAwardHistoryRspMsg>("total_money: 100 award_ids: 1");
    EXPECT_TRUE(complete);
    ASSERT_EQ(activities.payTotalAwards().size(), 2u);
    EXPECT_FALSE(activities.payTotalAwards()[0].takeable());
    EXPECT_TRUE(activities.payTotalAwards()[1].takeable());
    EXPECT_EQ(activities.money1000Gift()->id, 3);
    EXPECT_EQ(activities.money1000Gift()->endTime, 9'999'999'999'999);  // without an end time there is no limit
}

// The screen works without the payment history, but not without the awards.
TEST_F(ActivityDataTest, GiftRequestNeedsTheAwardsButNotTheHistory) {
    std::optional<Outcome> result;
    const auto request = [&] { result.reset(), activities.requestGifts([&](Outcome outcome) { result = outcome; }); };
    request();
    serverSends<wire::PayTotalAwardConfigRspMsg>("err_code: 1");
    EXPECT_EQ(result, Outcome::refusal(1));
    request();
    serverSends<wire::PayTotalAwardConfigRspMsg>("");
    // An accepted award list doesn't end the request; the answer about the history does, even if
    // it is a refusal.
    EXPECT_EQ(result, std::nullopt);
    serverSends<wire::TakePayTotalAwardHistoryRspMsg>("err_code: 1");
    EXPECT_EQ(result, Outcome::success());
}

TEST_F(ActivityDataTest, RefusedRequestsAreRepeatedOnceWhenTheActivityOpens) {
    activities.requestGifts();
    serverSends<wire::VipLvGiftHistoryRspMsg>("err_code: 1");
    serverSends<wire::LevelGiftHistoryRspMsg>();
    serverSends<wire::PayTotalAwardConfigRspMsg>("err_code: 1");
    asked.clear();
    using enum ActivityType;
    // Five activities open but two requests go out: the level gifts were not refused, the second
    // VIP_LV_GIFT finds its refusal already used up, and RECHARGE_GIFT shares its award list with
    // MONEY_1000.
    for (const ActivityType opened : {VIP_LV_GIFT, USER_LV_GIFT, MONEY_1000, VIP_LV_GIFT, RECHARGE_GIFT})
        activities.retryRefused(opened);
    // This request serves as an end marker: it is sent last, so when it has arrived, no repeat can
    // still be on its way.
    activities.requestSevenDay();
    EXPECT_TRUE(until([this] { return !asked.empty() && asked.back().starts_with("NewSSignStatusReqMsg"); }));
    ASSERT_EQ(asked.size(), 3u);
    EXPECT_TRUE(asked[0].starts_with("VipLvGiftHistoryReqMsg"));
    EXPECT_TRUE(asked[1].starts_with("PayTotalAwardConfigReqMsg"));
}

TEST_F(ActivityDataTest, PushesAddAndRemoveActivities) {
    activities.requestActivityList();
    serverSends<wire::ActivityIdListRspMsg>("activity_ids: 3 activity_ids: 99 activity_ids: 16");
    serverSends<wire::ActivityStateUpdateRspMsg>("index: 16 state: 1");
    serverSends<wire::ActivityStateUpdateRspMsg>("index: 99 state: 1");
    serverSends<wire::ActivityStateUpdateRspMsg>("index: 3 state: 0");
    serverSends<wire::ActivityStateUpdateRspMsg>("index: 9 state: 1");
    // 16 was listed already and isn't doubled, 99 doesn't show up although it was sent twice, 3 is
    // removed, and 9 joins at the end.
    EXPECT_THAT(activities.activityList(), ElementsAre(ActivityType::DIAL, ActivityType::LIMIT_TIME_SHOP));
}

TEST_F(ActivityDataTest, SevenDayGiftsCanBeTakenOnce) {
    activities.requestSevenDay();
    serverSends<wire::NewSSignStatusRspMsg>("sign_mark: '2210000'");
    // Days count from zero: index 2 is the single 1 in the mark, so taking it leaves nothing
    // takeable, while the zeros still count as days left. Day 70 lies beyond the seven characters
    // and must change nothing.
    EXPECT_TRUE(activities.canTakeSevenDay(2));
    activities.takeSevenDay(2);
    activities.takeSevenDay(70);
    serverSends<wire::NewSSignRspMsg>();
    serverSends<wire::NewSSignRspMsg>();
    EXPECT_FALSE(activities.hasTakeableSevenDay());
    EXPECT_TRUE(activities.hasSevenDaysLeft());
}

struct TimedActivitiesTest : ModelTest {
    BagData bags;
    TimedActivities activities;

    std::string period(const std::string& rows) const {
        return fmt::format("start_time: {} end_time: {} {}", ServerClock::time(), ServerClock::time() + hour, rows);
    }
    void take(ActivityType type, int id, int count = 1) {
        activities.getAward(type, id, count);
        serverSends<wire::ActivityGetAwardRspMsg>(fmt::format("type: {} id: {} count: {}", int(type), id, count));
    }
};

TEST_F(TimedActivitiesTest, AwardsUpdateTheRowsOfEachActivityType) {
    using enum ActivityType;
    bags.gain(GoodsKind::Base, goods::Diamonds, 500);
    serverSends<wire::EveryDayRechargeRspMsg>(period("items { id: 1 state: -1 } items { id: 2 state: 0 }"));
    serverSends<wire::SingleChargeFeedBackRspMsg>(
        period("items { id: 1 cur_num: 1 max_num: 3 } items { id: 2 max_num: 1 }"));
    serverSends<wire::LimitTimeShopRspMsg>(
        period("items { id: 1 money: 50 max_num: 2 } items { id: 2 cur_num: 1 max_num: 1 }"));
    EXPECT_EQ(activities.rows(EVERYDAY_RECHARGE)->firstTakeableIndex(), 1);
    EXPECT_EQ(activities.rows(EVERYDAY_RECHARGE)->rows[1].timeout,
              activities.rows(EVERYDAY_RECHARGE)->startTime + 48 * hour);

    take(EVERYDAY_RECHARGE, 2);
    take(SINGLE_CHARGE_FEEDBACK, 1);
    take(SINGLE_CHARGE_FEEDBACK, 2);
    take(LIMIT_TIME_SHOP, 1, 2);
    // Neither an unknown id nor an activity whose rows were not loaded may upset the other rows or
    // cost diamonds.
    take(LIMIT_TIME_SHOP, 99);
    take(TOTAL_CONSUMPTION, 1);
    EXPECT_FALSE(activities.rows(EVERYDAY_RECHARGE)->hasTakeable());
    // With a maximum of 3, one more award leaves the first row Missed; with a maximum of 1, it
    // makes the second row Done.
    EXPECT_EQ(activities.rows(SINGLE_CHARGE_FEEDBACK)->rows[0].state, ActivityRow::Missed);
    EXPECT_EQ(activities.rows(SINGLE_CHARGE_FEEDBACK)->rows[1].state, ActivityRow::Done);
    EXPECT_FALSE(activities.rows(LIMIT_TIME_SHOP)->hasTakeable());
    // Two items at 50 each cost 100 of the 500 diamonds.
    EXPECT_EQ(bags.propBag.gold(), 400);
}

TEST_F(TimedActivitiesTest, BadgeOfTheShopReturnsOnTheNextDay) {
    ActivityData gifts;
    const auto reload = [this] {
        activities.requestAll();
        serverSends<wire::LimitTimeShopRspMsg>(period("items { id: 1 max_num: 1 }"));
        return activities.rows(ActivityType::LIMIT_TIME_SHOP)->hasTakeable();
    };
    EXPECT_TRUE(reload());
    activities.markViewed(ActivityType::LIMIT_TIME_SHOP);
    // Loading the same rows again on the same day must not undo markViewed; the start of the
    // server's next day does.
    EXPECT_FALSE(reload());
    timers.setServerTimestamp(startOfDay(dayOf(ServerClock::time()) + 1));
    EXPECT_TRUE(reload());
}

TEST_F(TimedActivitiesTest, RefusalsKeepTheLoadedData) {
    serverSends<wire::ActivityFundInfoRspMsg>(period("buy_status: 1 bought: 7 items { id: 1 }"));
    serverSends<wire::ActivityFundInfoRspMsg>("err_code: 3");
    // The push leaves out bought, so the 7 from the first answer has to survive both the refusal
    // and the push. A row in state 1 is not takeable.
    serverSends<wire::ActivityFundInfoPushMsg>(period("buy_status: 1 items { id: 1 state: 1 }"));
    EXPECT_EQ(activities.fund()->bought, 7);
    EXPECT_FALSE(activities.fund()->hasTakeable());

    serverSends<wire::ActivityDialInfoRspMsg>(period(
        R"(consume_id: 5 items { id: 1 award: '[{"id":2}]' } items { id: 2 } items { id: 3 award: '[{"id":4}]' })"));
    serverSends<wire::ActivityDialInfoRspMsg>("err_code: 3");
    ASSERT_EQ(activities.dial()->prizes.size(), 3u);
    EXPECT_EQ(activities.dial()->prizes[2].srcID, 4) << "an invalid prize keeps its slot";

    // The count has no effect until the period arrives, but it is kept, so the activity becomes
    // takeable without a second count.
    serverSends<wire::LimitTimeMasterCoreRankRspMsg>("ref_count: 1");  // before the activity's period is loaded
    EXPECT_FALSE(activities.limitTimeMaster()->hasTakeable());
    serverSends<wire::LimitTimeMasterRspMsg>(period("player_id: 8"));
    EXPECT_TRUE(activities.limitTimeMaster()->hasTakeable());
}

}  // namespace
}  // namespace korvale
