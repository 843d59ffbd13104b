#pragma once

#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"

// A runtime without window and renderer, on a clock that the test advances.
struct TestRuntime {
    rt::ManualClock clock;
    rt::Frames frames{clock};
    rt::Tweens tweens;
    rt::Stage stage{1280, 720};
    rt::Scope scope;

    // Advances the time in display frames of 1/30 s.
    void run(rt::Seconds time) {
        const auto frame = std::chrono::duration_cast<rt::Nanos>(rt::Seconds(1.0 / 30));
        for (rt::Seconds t{0}; t < time; t += frame) clock.advance(frame), frames.step();
    }
    void click(float x, float y) { stage.pointerDown({x, y}), stage.pointerUp({x, y}); }
};
