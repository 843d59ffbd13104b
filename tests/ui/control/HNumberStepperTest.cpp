/*
 * Tests a number stepper through its four buttons and its text field. The fixture records each
 * emitted number, followed by a space, in one string. press() and type() send the input to the
 * stage and return what was emitted since the last reading, so results don't mix between steps.
 */
#include "ui/TestScreen.h"
#include "ui/control/HNumberStepper.h"

#include <gtest/gtest.h>

using namespace korvale;

namespace {
struct Stepper : TestScreen {
    HNumberStepper stepper{skin()};
    rt::TextInput& field = stepper.input("numTxt");
    std::string events;

    Stepper() {
        stepper.changed.connect(scope, [this](int num) { events += fmt::format("{} ", num); });
        stepper.setRange(1, 99);
        stepper.setNum(1);
        // Setting the range and the number may emit changes, which don't belong to the test.
        events.clear();
        show(stepper);
        run(rt::Seconds(1));
    }
    // Each part is 40 high and starts at a multiple of 100, so press() takes the x of a button and
    // touches 20 further in.
    static std::shared_ptr<rt::Clip> skin() {
        auto skin = rt::make<rt::Clip>();
        const auto add = [&](std::shared_ptr<rt::DisplayObject> part, const char* name, float x) {
            part->setName(name);
            part->setX(x);
            skin->add(std::move(part));
        };
        add(clip(40, 40), "numAddBtn", 0);
        add(clip(40, 40), "numCutBtn", 100);
        add(clip(40, 40), "numAddMaxBtn", 200);
        add(clip(40, 40), "numCutMaxBtn", 300);
        add(rt::make<rt::TextInput>(rt::TextStyle{}, rt::Point{80, 40}), "numTxt", 400);
        return skin;
    }
    std::string press(float x, double held = 0) {
        stage.pointerDown({x + 20, 20});
        run(rt::Seconds(held));
        stage.pointerUp({x + 20, 20});
        run(rt::Seconds(1));
        return std::exchange(events, "");
    }
    // The result is the emitted numbers and then the text of the field: "25 25" is one change to
    // 25 and a field that shows 25.
    std::string type(const std::string& text) {
        stage.textInput.emit(text);
        return std::exchange(events, "") + field.text();
    }
};
}  // namespace

TEST(HNumberStepper, StaysWithinItsRange) {
    Stepper game;
    EXPECT_EQ(game.press(0), "2 ");
    EXPECT_EQ(game.press(100), "1 ");
    // At the minimum the button still emits the unchanged number, unlike the one for the maximum
    // below.
    EXPECT_EQ(game.press(100), "1 ");
    EXPECT_EQ(game.press(200), "99 ");
    EXPECT_EQ(game.press(200), "");  // already at the maximum
    EXPECT_EQ(game.press(300), "1 ");
    // The maximum is now below the minimum, and adding emits nothing.
    game.stepper.setRange(1, 0);
    EXPECT_EQ(game.press(0), "");
}

TEST(HNumberStepper, CountsWhileAButtonIsHeld) {
    Stepper game;
    game.press(0, 1.5);
    EXPECT_NEAR(game.stepper.num(), 31, 2);
    const int held = game.stepper.num();
    game.run(rt::Seconds(1));
    EXPECT_EQ(game.stepper.num(), held);

    game.stage.pointerDown({20, 20});
    game.run(rt::Seconds(0.7));
    // The pointer is never released here, so the removal alone has to stop the counting.
    game.stepper.removeFromParent();  // the panel closes during the press
    const int left = game.stepper.num();
    game.run(rt::Seconds(1));
    EXPECT_EQ(game.stepper.num(), left);
}

TEST(HNumberStepper, AcceptsTypedNumbers) {
    Stepper game;
    game.stepper.setInputEnabled(false);
    game.click(420, 20);
    EXPECT_EQ(game.type("2"), "1");
    game.stepper.setInputEnabled(true);
    game.click(420, 20);
    // The first digit after the click replaces the 1 instead of making 12; the next one is
    // appended.
    EXPECT_EQ(game.type("2"), "2 2");
    EXPECT_EQ(game.type("5"), "25 25");
    // 250 is above the range and becomes 99.
    EXPECT_EQ(game.type("0"), "99 99");
    game.field.selectAll();
    // This number doesn't fit into 64 bits. It is limited to 99 as well, and as the number stays
    // the same, nothing is emitted.
    EXPECT_EQ(game.type("99999999999999999999"), "99");
    game.field.selectAll();
    rt::KeyEvent erase{.code = rt::key::Backspace};
    game.stage.keyDown.emit(erase);
    // An emptied field falls back to the minimum, and the next digit replaces that 1 too.
    EXPECT_EQ(game.field.text(), "1");
    game.events.clear();
    EXPECT_EQ(game.type("7"), "7 7");
}

TEST(HNumberStepper, StopsCountingWhenTheFingerLeaves) {
    Stepper game;
    game.stage.pointerDown({20, 20});
    game.run(rt::Seconds(0.6));
    game.stage.pointerMove({20, 300});
    const int reached = game.stepper.num();
    // Makes sure that counting had begun; otherwise the last check would pass without it.
    EXPECT_GT(reached, 1);
    game.run(rt::Seconds(1));
    EXPECT_EQ(game.stepper.num(), reached);
}
