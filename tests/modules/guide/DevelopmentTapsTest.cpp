/*
 * Holds sets of modifier keys during a tap and checks which development signal follows: Alt and
 * Shift hide the guide, and Control in addition raises the level. Other sets do nothing.
 */
#include "modules/guide/DevelopmentTaps.h"
#include "runtime/TestRuntime.h"
#include "runtime/display/ModifierKeys.h"
#include "runtime/display/Stage.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace korvale {
namespace {

TEST(DevelopmentTaps, DependOnTheModifiersHeld) {
    namespace key = rt::key;
    TestRuntime machine;
    DevelopmentTaps taps;
    rt::Scope scope;
    std::string events;
    taps.levelUp.connect(scope, [&] { events += "level"; });
    taps.hideGuide.connect(scope, [&] { events += "hide"; });
    const struct {
        std::vector<int> held;
        std::string expected;
    } cases[] = {{{}, ""},
                 {{key::Shift}, ""},
                 {{key::Alt}, ""},
                 {{key::Control, key::Shift}, ""},
                 {{key::Alt, key::Shift}, "hide"},
                 {{key::Alt, key::Control, key::Shift}, "level"}};
    for (const auto& tap : cases) {
        const auto send = [&](rt::Signal<rt::KeyEvent&>& signal) {
            // Sends one event per key, as a keyboard does for keys held together.
            for (const int code : tap.held) {
                rt::KeyEvent event{code};
                signal.emit(event);
            }
        };
        events.clear();
        send(rt::stage().keyDown);
        machine.click(5, 5);
        // Releases the keys, or they would still count as held in the next case.
        send(rt::stage().keyUp);
        EXPECT_EQ(events, tap.expected);
    }
}

}  // namespace
}  // namespace korvale
