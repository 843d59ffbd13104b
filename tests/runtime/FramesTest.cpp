/*
 * Checks the frame loop on a clock that moves only when the test advances it. Each step() runs the
 * logical frames, timers and posted calls that have become due, and run() chooses how much time
 * lies between steps.
 */
#include "runtime/Frames.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

using namespace rt;
using namespace std::chrono_literals;

namespace {
struct Bench {
    ManualClock clock;
    Frames frames{clock};
    Scope scope;
    std::string calls;
    void run(Millis time, Millis step = 10ms) {
        for (Millis t = 0ms; t < time; t += step) clock.advance(step), frames.step();
    }
};
}  // namespace

TEST(Frames, LogicalFrameRateIsIndependentOfTheDisplayRate) {
    for (const Millis display : {4ms, 10ms, 50ms}) {
        Bench b;
        int count = 0;
        b.frames.every(b.scope, [&] { ++count; });
        b.run(2000ms, display);
        // At 30 logical frames per second, 2 s give 60. With a display step of 50 ms, some steps
        // have to run two of them.
        EXPECT_NEAR(count, 60, 1) << display.count();
        b.frames.setRate(0);
        b.run(500ms, display);
        EXPECT_NEAR(count, 60, 1);
        b.frames.setRate(10);
        b.run(1000ms, display);
        EXPECT_NEAR(count, 70, 2);
    }
}

TEST(Frames, FramesMissedInALongPauseAreSkipped) {
    Bench b;
    int count = 0;
    b.frames.every(b.scope, [&] { ++count; });
    // One step of 60 s would owe 1800 frames; the limit below shows that they are dropped, not
    // made up for.
    b.run(60'000ms, 60'000ms);
    b.run(100ms);
    EXPECT_LT(count, 12);
}

TEST(Frames, TimersFireInOrderAndEndWithTheirScope) {
    Bench b;
    Scope other;
    b.frames.after(b.scope, 30ms, [&] { b.calls += 'c'; });
    // The inner timer has no delay but still waits for the next step, so the first run yields just
    // "a".
    b.frames.after(b.scope, 10ms, [&] { b.calls += 'a', b.frames.after(b.scope, 0ms, [&] { b.calls += '0'; }); });
    b.frames.after(other, 20ms, [&] { b.calls += 'x'; });
    b.frames.after(b.scope, 20ms, [&] { b.calls += 'b', throw std::runtime_error("no"); });
    b.frames.repeat(other, 25ms, [&] { b.calls += 'r', other.end(); });
    other.end();
    b.frames.repeat(other, 25ms, [&] { b.calls += 'r', other.end(); });
    b.run(10ms);
    EXPECT_EQ(b.calls, "a");
    // One step covers several due times: '0', then b at 20 ms, r at 25 and c at 30. The exception
    // from b doesn't hold up the later ones.
    b.run(100ms, 100ms);
    EXPECT_EQ(b.calls, "a0brc");
    b.run(100ms);
    EXPECT_EQ(b.calls, "a0brc");
}

TEST(Frames, PostedCallsRunOnTheFrameThread) {
    Bench b;
    std::thread([&] { b.frames.post([&] { b.calls += 'p'; }); }).join();
    EXPECT_EQ(b.calls, "");
    b.frames.step();
    EXPECT_EQ(b.calls, "p");
}
