/*
 * Checks that the game clock follows the time sent by the server, and that game days begin at
 * midnight in Beijing whatever the time zone of the device. The fixture counts requests and
 * answers them by hand, while jumps of the test clock stand for time spent waiting.
 */
#include "data/user/GameDays.h"
#include "protocol/TestServer.h"

#include "match.pb.h"

#include <cstdlib>

namespace korvale {
namespace {

using namespace std::chrono_literals;

constexpr std::int64_t newYear2050 = 2'524'608'000'000;  // a Saturday, 00:00 UTC

struct ServerClockTest : ConnectedTest {
    TimerManager timers{clock};
    int asked = 0;

    void SetUp() override {
        ConnectedTest::SetUp();
        peer.received = [this](PackageIn&) { ++asked; };
    }
    void answer(std::int64_t time) {
        wire::LeagueSystemTimeRspMsg message;
        message.set_sys_time(time);
        peer.send(135, std::move(message));
    }
};

TEST_F(ServerClockTest, FollowsTheServerAndAddsHalfTheRoundTrip) {
    // Before the first answer, the clock shows the local time.
    EXPECT_NEAR(ServerClock::time(), clock.wallMillis(), 1000);
    ServerClock server;
    ASSERT_TRUE(until([&] { return asked == 1; }));
    // The answer takes 6 seconds, so half of that, 3000 ms, is added to the server's time. The
    // tolerance of 2500 is smaller, so a missing correction would fail.
    clock.leap += 6s;
    answer(newYear2050);
    ASSERT_TRUE(until([&] { return ServerClock::time() > newYear2050; }));
    EXPECT_NEAR(ServerClock::time(), newYear2050 + 3000, 2500);
    EXPECT_EQ(ServerClock::dayUTC(), 6);

    // The next request is due between 24 and 26 seconds after the answer.
    clock.leap += 24s;
    frames.step();
    EXPECT_EQ(asked, 1);
    clock.leap += 2s;
    EXPECT_TRUE(until([&] { return asked == 2; }));
}

// An answer that took long says little about the present time.
TEST_F(ServerClockTest, LateAnswersAreRequestedAgain) {
    net.snapshotNeeded.connect(scope, [] {});
    ServerClock server;
    ASSERT_TRUE(until([&] { return asked == 1; }));
    pass(10s);
    answer(newYear2050);
    EXPECT_TRUE(until([&] { return asked == 2; }));
    // The answer after 10 seconds wasn't applied; only the quick second one sets the clock.
    EXPECT_LT(ServerClock::time(), newYear2050);
    answer(newYear2050);
    EXPECT_TRUE(until([&] { return ServerClock::time() >= newYear2050; }));
}

TEST(GameDays, BeginAtMidnightInBeijingInAllTimeZones) {
    // In Berlin, summer time begins on 28 March 2027, so that day has 23 hours there. The day
    // after shows whether the shift leaks into the result.
    const std::pair<std::chrono::sys_days, int> days[] = {
        {2027y / 1 / 15, 5}, {2027y / 3 / 28, 0}, {2027y / 3 / 29, 1}};
    for (const char* zone : {"Europe/Berlin", "America/New_York", "Asia/Shanghai"}) {
        setenv("TZ", zone, 1);
        for (const auto& [date, weekday] : days) {
            const std::int64_t day = date.time_since_epoch().count(),
                               midnight = rt::Millis((date - 8h).time_since_epoch()).count();
            EXPECT_EQ(startOfDay(day), midnight) << zone;
            EXPECT_EQ(dayOf(midnight), day) << zone;
            EXPECT_EQ(dayOf(midnight - 1), day - 1) << zone;
            EXPECT_EQ(weekdayOf(day), weekday);
        }
    }
}

}  // namespace
}  // namespace korvale
