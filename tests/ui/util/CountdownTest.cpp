#include "engine/TimerManager.h"
#include "runtime/TestRuntime.h"
#include "ui/util/Countdown.h"

#include <gmock/gmock.h>

using korvale::Countdown;
using testing::ElementsAre, testing::IsEmpty;

TEST(Countdown, CountsInSecondsDownToZero) {
    TestRuntime machine;
    korvale::TimerManager timers(machine.clock);
    Countdown countdown;
    std::vector<int> told;
    const auto hear = [&](int left) { told.push_back(left); };
    const auto after = [&](double seconds) {
        machine.run(rt::Seconds(seconds));
        return std::exchange(told, {});
    };

    countdown.start(2.5, hear);
    EXPECT_EQ(countdown.left(), 3);
    EXPECT_THAT(after(0.4), IsEmpty());
    EXPECT_THAT(after(2.2), ElementsAre(2, 1, 0));
    EXPECT_THAT(after(2), IsEmpty());

    countdown.start(30, hear);
    countdown.start(10, hear);
    machine.clock.advance(std::chrono::seconds(7));  // the device slept
    EXPECT_THAT(after(0.1), ElementsAre(3));
    machine.clock.advance(std::chrono::hours(1));
    EXPECT_THAT(after(0.1), ElementsAre(0));
    countdown.start(600, hear);
    timers.setServerTimestamp(timers.timestamp() + 590'000);  // the server knows better
    EXPECT_THAT(after(1.1), ElementsAre(9));
    countdown.start(5, hear);
    countdown.stop();
    EXPECT_EQ(countdown.left(), 0);

    countdown.countUp(7, hear);
    EXPECT_THAT(after(3.1), ElementsAre(8, 9, 10));
    countdown.stop();
    EXPECT_THAT(after(2), IsEmpty());
}
