/*
 * Checks the easing curves and the tweens that a TestRuntime drives when run() advances its time.
 * A test starts tweens with to(), lets time pass and then reads the animated object or number
 * back. Each tween belongs to a scope, whose end stops it. Start and end callbacks are recorded as
 * well, because a tween that is cut short must not report its end.
 */
#include "runtime/TestRuntime.h"
#include "runtime/display/Shape.h"
#include "runtime/motion/Tweens.h"

#include <gtest/gtest.h>

using namespace rt;

TEST(Tweens, EasesStartAtZeroAndEndAtOne) {
    for (const Ease ease : {Ease::Linear, Ease::QuadIn, Ease::QuadOut, Ease::QuadInOut, Ease::ExpoOut, Ease::BackIn,
                            Ease::BackOut, Ease::BounceOut}) {
        EXPECT_NEAR(eased(ease, 0), 0, 1e-9);
        EXPECT_NEAR(eased(ease, 1), 1, 1e-9);
    }
    // This curve overshoots its end value before it settles, so eased values may leave the range
    // from 0 to 1.
    EXPECT_GT(eased(Ease::BackOut, 0.6), 1);
    EXPECT_GT(eased(Ease::BounceOut, 0.5), eased(Ease::BounceOut, 0.65));  // bounces after the first contact
    // 1 - (1 - 0.5)² = 0.75.
    EXPECT_NEAR(eased(Ease::QuadOut, 0.5), 0.75, 1e-9);
}

TEST(Tweens, AnimatesPropertiesAndNumbers) {
    TestRuntime m;
    auto& box = m.stage.add(make<Shape>());
    box.rect({0, 0, 10, 10}, Colour{0});
    std::string events;
    m.tweens.to(m.scope, box, 1, {{Property::X, 100}, {Property::Width, 40}},
                {.ease = Ease::Linear,
                 .delay = Seconds(0.5),
                 .onStart = [&] { events += 's'; },
                 .onEnd = [&] { events += 'e'; }});
    struct {
        int power = 0;
    } record;
    // With inFrames the duration counts frames, not seconds, and 30 of them have passed by the end
    // of the first second.
    m.tweens.to(m.scope, &record, 30, {{record.power, 900}}, {.ease = Ease::Linear, .inFrames = true});
    m.run(Seconds(0.4));
    EXPECT_EQ(box.x(), 0);
    m.run(Seconds(0.6));
    // After 1 s, 0.5 s of delay and half of the movement are over. The tolerance of 7 is 0.07 s of
    // movement, which allows for the length of a frame.
    EXPECT_NEAR(box.x(), 50, 7);
    EXPECT_EQ(record.power, 900);
    m.run(Seconds(1));
    EXPECT_EQ(box.x(), 100);
    EXPECT_FLOAT_EQ(box.width(), 40);
    EXPECT_EQ(events, "se");
}

TEST(Tweens, ReplacedOrStoppedTweensDontEnd) {
    struct Case {
        const char* name;
        std::function<void(TestRuntime&, Shape&, Scope&)> act;  // called after 1/3 s of a tween of 1 s to x = 90
        float x;
        int ends;
    };
    const Case cases[] = {
        {"left alone", [](auto&, auto&, auto&) {}, 90, 1},
        {"replaced",
         [](TestRuntime& m, Shape& s, Scope&) {
             // Animates the same property, so the first tween has to give way without calling its
             // onEnd.
             m.tweens.to(m.scope, s, 0.1, {{Property::X, -5}});
         },
         -5, 0},
        {"stopped", [](TestRuntime& m, Shape& s, Scope&) { m.tweens.stop(s); }, 30, 0},
        {"scope ended", [](TestRuntime&, Shape&, Scope& scope) { scope.end(); }, 30, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        TestRuntime m;
        Scope scope;
        int ends = 0;
        auto& box = m.stage.add(make<Shape>());
        m.tweens.to(scope, box, 1, {{Property::X, 90}}, {.ease = Ease::Linear, .onEnd = [&] { ++ends; }});
        m.run(Seconds(0.33));
        c.act(m, box, scope);
        m.run(Seconds(2));
        // 0.33 s of a linear second to 90 give 29.7, which is where a stopped tween stays during
        // the 2 s that follow.
        EXPECT_NEAR(box.x(), c.x, 1);
        EXPECT_EQ(ends, c.ends);
    }
}

TEST(Tweens, DestroyingACallbackMayStartTweens) {
    TestRuntime m;
    int first = 0, other = 0, next = 0;
    // Runs when the last copy of the onEnd callback below is destroyed, so to() is called while
    // the tweens are disposing of a finished one. The tween of `other` is still running then and
    // must survive the change.
    const auto deleter = [&](int*) { m.tweens.to(m.scope, &next, 0.1, {{next, 7}}); };
    m.tweens.to(m.scope, &first, 0.1, {{first, 1}}, {.onEnd = [owned = std::shared_ptr<int>(&first, deleter)] {}});
    m.tweens.to(m.scope, &other, 0.5, {{other, 5}});
    m.run(Seconds(1));
    EXPECT_EQ(next, 7);
    EXPECT_EQ(other, 5);
}
