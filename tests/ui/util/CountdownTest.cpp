/*
 * Drives a countdown with a simulated clock and collects the seconds it reports. It covers
 * rounding, restarts, jumps of the device and server clocks, the upper limit, and counting up.
 */
#include "engine/TimerManager.h"
#include "runtime/TestRuntime.h"
#include "ui/util/Countdown.h"

#include <gmock/gmock.h>

#include <limits>

using korvale::Countdown;
using testing::ElementsAre, testing::IsEmpty;

TEST(Countdown, CountsDownToZeroInSeconds) {
    TestRuntime machine;
    korvale::TimerManager timers(machine.clock);
    Countdown countdown;
    std::vector<int> ticks;
    const auto record = [&](int left) { ticks.push_back(left); };
    const auto after = [&](double seconds) {
        machine.run(rt::Seconds(seconds));
        // Hands over the ticks and empties the list, so each check sees just its own period.
        return std::exchange(ticks, {});
    };

    countdown.start(2.5, record);
    // Parts of a second round up: 2.5 shows 3, and the ticks come after 0.5, 1.5 and 2.5 seconds.
    EXPECT_EQ(countdown.left(), 3);
    EXPECT_THAT(after(0.4), IsEmpty());
    EXPECT_THAT(after(2.2), ElementsAre(2, 1, 0));
    EXPECT_THAT(after(2), IsEmpty());

    countdown.start(30, record);
    countdown.start(10, record);
    machine.clock.advance(std::chrono::seconds(7));  // the device was suspended
    // The second start replaced the first, and the seconds missed are reported as one tick: 10 - 7
    // = 3.
    EXPECT_THAT(after(0.1), ElementsAre(3));
    machine.clock.advance(std::chrono::hours(1));
    EXPECT_THAT(after(0.1), ElementsAre(0));
    countdown.start(600, record);
    timers.setServerTimestamp(timers.timestamp() + 590'000);  // the server corrects the clock
    // The correction uses up 590 of the 600 seconds; the tick a second later reports 9.
    EXPECT_THAT(after(1.1), ElementsAre(9));
    timers.setServerTimestamp(std::numeric_limits<std::int64_t>::max() / 2);  // a damaged answer
    countdown.start(1e12, record);
    EXPECT_EQ(countdown.left(), 1'000'000'000);
    timers.setServerTimestamp(590'000);
    countdown.start(5, record);
    countdown.stop();
    EXPECT_EQ(countdown.left(), 0);

    countdown.countUp(7, record);
    EXPECT_THAT(after(3.1), ElementsAre(8, 9, 10));
    countdown.stop();
    EXPECT_THAT(after(2), IsEmpty());
}
