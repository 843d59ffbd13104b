/*
 * Checks the order and timing of callbacks in the Director: frame functions, timers and delayed
 * calls within one frame, and what stands still during a pause. TestEngine advances the frames by
 * hand, so the results can be compared with exact frame numbers.
 */
#include "engine/TestEngine.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

using namespace korvale;
using rt::Callback;

TEST(Director, RunsFrameFunctionsThenTimersThenDelays) {
    TestEngine game;
    std::string calls;
    // Registered in the reverse of the expected order, so the order of the calls can't come from
    // the registration.
    game.director.delays.addDelayFrameEvent(Callback<>::of([&] { calls += "delay "; }), 0);
    game.director.timers.addTimer(game.scope, 1, [&](int) { calls += "timer "; });
    const auto each = Callback<>::of([&] { calls += "frame "; });
    game.director.enterFrames.addEnterFrameEvent(each);
    // Adding the same callback twice has no further effect: it runs once per frame, and one
    // removal is enough.
    game.director.enterFrames.addEnterFrameEvent(each);
    game.frame();
    EXPECT_EQ(calls, "frame timer delay ");
    game.director.enterFrames.removeEnterFrameEvent(each);
    calls.clear();
    game.frame();
    EXPECT_EQ(calls, "timer ");
}

TEST(Director, DelayedCallsRunAfterTheirNumberOfFrames) {
    TestEngine game;
    std::vector<int> ran(3, 0);
    int frame = 0;
    // A delay of n runs in frame n + 1, so 0, 10 and 20 give the frames 1, 11 and 21.
    for (int i = 0; i < 3; ++i)
        game.director.delays.addDelayFrameEvent(Callback<>::of([&, i] { ran[std::size_t(i)] = frame; }),
                                                unsigned(i * 10));
    struct Chain {
        DelayFrameManager& delays;
        int runs = 0;
        // A call added while the delayed calls run waits for the next frame, even with a delay of
        // 0. Otherwise this chain wouldn't end. One direct call and 30 frames make 31 runs.
        void run() { ++runs, delays.addDelayFrameEvent(Callback<>::to<&Chain::run>(this), 0); }
    } chain{game.director.delays};
    chain.run();
    for (frame = 1; frame <= 30; ++frame) game.frame();
    EXPECT_EQ(ran, (std::vector{1, 11, 21}));
    EXPECT_EQ(chain.runs, 31);

    const auto thrice = Callback<>::of([&] { ++ran[0]; });
    ran[0] = 0;
    for (int i = 0; i < 3; ++i) game.director.delays.addDelayFrameEvent(thrice, 0);
    // Unlike frame functions, equal delayed calls are kept separately, and a removal takes out
    // just one of the three.
    game.director.delays.removeEnterFrameEvent(thrice);
    game.frame();
    EXPECT_EQ(ran[0], 2);
}

TEST(Director, PauseStopsFramesAndBlocksThePointer) {
    TestEngine game;
    int frames = 0, clicks = 0, delays = 0;
    game.director.enterFrames.addEnterFrameEvent(Callback<>::of([&] { ++frames; }));
    auto button = TestEngine::plate(100, 100);
    button->clicked.connect(game.scope, [&](auto&) { ++clicks; });
    game.director.addToLayer(layer::modules, button);

    game.director.pause();
    game.director.pause();
    // Started during the pause, the delay and the tween must both wait; the delay fires once after
    // resuming.
    game.frames.after(game.scope, rt::Millis(100), [&] { ++delays; });
    game.tweens.to(game.scope, *button, 0.5, {{rt::Property::Alpha, 0.5}});
    game.run(rt::Seconds(1));
    game.click(50, 50);
    EXPECT_EQ(frames, 0);
    EXPECT_EQ(delays, 0);
    EXPECT_EQ(button->alpha(), 1);
    EXPECT_EQ(clicks, 0);

    game.director.resume();
    game.director.resume();
    game.run(rt::Seconds(1));
    game.click(50, 50);
    // One second is about 30 frames. The second resume must not make them run twice as often.
    EXPECT_NEAR(frames, 30, 2);
    EXPECT_EQ(delays, 1);
    EXPECT_EQ(clicks, 1);
}
