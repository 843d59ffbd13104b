/*
 * Drives a TimerManager with a clock that moves by hand, so that each expectation names exactly
 * the ticks of one update. Callbacks write the timer's name, and the name with an exclamation mark
 * on completion, into a string that pass() clears before updating and then returns.
 */
#include "engine/TimerManager.h"

#include <gtest/gtest.h>

#include <limits>
#include <string>

using namespace korvale;
using namespace std::chrono_literals;

namespace {
// Records the calls of timers. pass() advances the clock and runs a single update.
struct Timers {
    // Comes before timers, which is constructed with it.
    rt::ManualClock clock;
    TimerManager timers{clock};
    rt::Scope scope;
    std::string calls;

    int add(double delay, int repeat, std::string name, bool once = false) {
        return timers.addTimer(scope, delay, repeat,
                               {.tick = [this, name](int) { calls += name + ' '; },
                                .complete = [this, name](int) { calls += name + "! "; }},
                               once);
    }
    std::string pass(rt::Nanos later) {
        clock.advance(later);
        calls.clear();
        timers.update();
        return calls;
    }
};
}  // namespace

TEST(Timers, CountsItsTicksAndStopsAfterTheLast) {
    Timers t;
    const int id = t.add(1000, 3, "a");
    EXPECT_EQ(t.pass(999ms), "");
    // The count starts at 1 for the tick being waited for and stays at 3 after the last.
    EXPECT_EQ(t.timers.getTimerCurrCount(id), 1);
    EXPECT_EQ(t.pass(1ms), "a ");
    EXPECT_EQ(t.pass(1s), "a ");
    EXPECT_EQ(t.pass(1s), "a a! ");
    EXPECT_EQ(t.timers.getTimerCurrCount(id), 3);
    EXPECT_EQ(t.pass(1min), "");
    // A finished timer keeps its id, so resetTimer can start it again. With once set it is removed
    // and its count reads -1, but its id isn't given out again.
    EXPECT_EQ(t.timers.totalIds(), "1 ");

    t.timers.resetTimer(id);
    EXPECT_EQ(t.pass(1s), "a ");

    const int once = t.add(10, 1, "once", true);
    EXPECT_EQ(t.pass(10ms), "once once! ");
    EXPECT_EQ(t.timers.getTimerCurrCount(once), -1);
    EXPECT_EQ(t.add(10, 1, "next"), 3);
}

TEST(Timers, LateTimersCatchUpOneTickPerUpdate) {
    Timers t;
    const int id = t.add(1000, TimerManager::endless, "a");
    // Four ticks are due after 4 s. This update runs one and the next three bring the rest.
    std::string ticks = t.pass(4s);
    for (int i = 0; i < 5; ++i) ticks += t.pass(16ms);
    EXPECT_EQ(ticks, "a a a a ");

    t.timers.stopTimer(id);
    EXPECT_EQ(t.pass(2s), "");
    t.timers.startTimer(id);
    // The ticks due at 5 s and 6 s fell into the stop and are made up, one per update.
    EXPECT_EQ(t.pass(0s) + t.pass(0s) + t.pass(0s), "a a ");
}

TEST(Timers, TimersDueTogetherRunByDelay) {
    Timers t;
    t.add(5000, 1, "five");
    t.add(2001, 1, "long");
    t.add(2000, 1, "two");
    t.add(1000.5, 1, "over");
    t.add(1000, 1, "one");
    // The expected order matches delays rounded up to whole seconds: 1000.5 and 2000 both give 2,
    // and "two" was added first.
    EXPECT_EQ(t.pass(6s), "one one! two two! over over! long long! five five! ");
}

TEST(Timers, CanRemoveThemselvesAndOthersWhileRunning) {
    Timers t;
    int last = 0;
    t.timers.addTimer(
        t.scope, 10, 1,
        {.tick = [&](int id) { t.calls += "self ", t.timers.removeTimer(id), t.timers.removeTimer(last); },
         .complete = [&](int) { t.calls += "never "; }});
    t.add(10, 1, "behind");
    // The first timer reads last through a reference when it ticks, so the id can be set after
    // that timer was added.
    last = t.add(10, 1, "removed");
    EXPECT_EQ(t.pass(10ms), "self behind behind! ");
    t.scope.end();
    EXPECT_EQ(t.timers.totalIds(), "");
}

TEST(Timers, TimestampFollowsTheServersClock) {
    Timers t;
    t.timers.setServerTimestamp(t.clock.wallMillis() + 5000);
    t.clock.advance(2s);
    EXPECT_EQ(t.timers.timestamp(), t.clock.wallMillis() + 5000);
    t.timers.setServerTimestamp(std::numeric_limits<std::int64_t>::max() / 2);  // a damaged answer
    // The year stays at 2200 however large the server's value is.
    EXPECT_EQ(std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(t.timers.date())).year(), 2200y);
}
