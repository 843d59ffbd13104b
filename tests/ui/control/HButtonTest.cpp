/*
 * Tests when a button emits its click, how it looks in each state and what cancels a press.
 * Buttons puts two of them on the stage and lets both append to one string of events. The tests
 * click, advance the time and read that string through after(), which also empties it. A click is
 * therefore expected only after enough simulated time has passed.
 */
#include "data/ThemeColour.h"
#include "ui/TestScreen.h"
#include "ui/control/HButton.h"
#include "ui/control/SelectButton.h"

#include <gtest/gtest.h>

using namespace korvale;

namespace {
struct Buttons : TestScreen {
    HButton a{skin()}, b{skin()};
    std::string events;

    Buttons() {
        a.clicked.connect(scope, [this] { events += 'a'; });
        b.clicked.connect(scope, [this] { events += 'b'; });
        show(a, 10, 20);
        show(b, 10, 200);
        run(rt::Seconds(1));
    }
    static std::shared_ptr<rt::Clip> skin() {
        auto skin = clip(100, 40);
        skin->add(text("labelTxt", "确 定"));
        return skin;
    }
    // The middle of the 100 by 40 skin. This hides the click of TestScreen that takes coordinates,
    // so a test must name that one in full.
    void click(const HButton& button) { TestScreen::click(button.x() + 50, button.y() + 20); }
    std::string after(double seconds) {
        run(rt::Seconds(seconds));
        return std::exchange(events, "");
    }
};
}  // namespace

TEST(HButton, EmitsTheClickAfterThePressAnimation) {
    Buttons game;
    game.click(game.a);
    EXPECT_EQ(game.after(0.1), "");
    // The button grows around its middle: at a scale of 1.05 its left edge moves by 2.5, from 10
    // to 7.5.
    EXPECT_GT(game.a.content().scaleX(), 1.05f);
    EXPECT_LT(game.a.x(), 8);
    EXPECT_EQ(game.after(0.1), "a");
    EXPECT_EQ(game.a.content().position(), rt::Point(10, 20));
    EXPECT_EQ(game.a.content().scaleX(), 1);
    EXPECT_EQ(game.a.content().colour(), rt::ColourTransform());
}

TEST(HButton, LowButtonsHaveALargerTouchArea) {
    Buttons game;
    // The skin covers y from 20 to 60. Touches 10 above and below it still count, those 15 away
    // don't.
    for (const auto& [y, events] : {std::pair{10.f, "a"}, {70.f, "a"}, {5.f, ""}, {75.f, ""}}) {
        game.TestScreen::click(60, y);
        EXPECT_EQ(game.after(1), events) << y;
    }
}

// The pause after a click is shared by the buttons: b is ignored 0.3 seconds after a was clicked,
// and accepted at 0.6 seconds.
TEST(HButton, IgnoresASecondQuickClickOnAnyButton) {
    Buttons game;
    game.click(game.a);
    game.run(rt::Seconds(0.3));
    game.click(game.b);
    EXPECT_EQ(game.after(0.3), "a");
    game.click(game.b);
    EXPECT_EQ(game.after(0.3), "b");
}

TEST(HButton, UnusableButtonsLookDisabledButEmitClicks) {
    Buttons game;
    auto& label = game.a.text("labelTxt");
    const auto colour = label.style().colour.rgb;

    game.a.setUsable(false);
    EXPECT_EQ(label.style().colour.rgb, themeColour("off"));
    EXPECT_TRUE(game.a.skin().filter());
    game.click(game.a);
    // The wait of 0.6 seconds also outlasts the pause after a click. With a shorter one, the next
    // click could be ignored for being too quick, and the check of the disabled button would prove
    // nothing.
    EXPECT_EQ(game.after(0.6), "a");

    game.a.setEnabled(false);
    game.click(game.a);
    EXPECT_EQ(game.after(0.6), "");

    // Enabling restores the full look, although setUsable(false) was called earlier and not
    // undone.
    game.a.setEnabled(true);
    EXPECT_EQ(label.style().colour.rgb, colour);
    EXPECT_FALSE(game.a.skin().filter());

    game.a.setGreyed(true);
    const auto pale = game.a.skin().filter();
    game.a.setUsable(false);
    EXPECT_NE(game.a.skin().filter(), pale) << "unusable buttons are darker";
    // Greying is kept apart from usability, so the button returns to the pale filter and not to
    // none.
    game.a.setUsable(true);
    EXPECT_EQ(game.a.skin().filter(), pale);
}

// A panel may close while one of its buttons is being pressed.
TEST(HButton, EmitsNoClickAfterItWasRemoved) {
    Buttons game;
    game.click(game.a);
    game.run(rt::Seconds(0.05));
    game.a.removeFromParent();
    EXPECT_EQ(game.after(0.6), "");
    // The removal also ends the animation, so the button has its normal size when it is shown
    // again.
    EXPECT_EQ(game.a.content().scaleX(), 1);
    game.show(game.a);
    game.click(game.a);
    EXPECT_EQ(game.after(0.6), "a");
}

TEST(SelectButton, QuickClicksOnlyToggleIt) {
    Buttons game;
    auto skin = Buttons::skin();
    skin->add(TestScreen::clip(20, 20)).setName("selectMark");
    SelectButton box(skin);
    std::string flips;
    box.clicked.connect(game.scope, [&] { game.events += 'c'; });
    box.selectChanged.connect(game.scope, [&](bool on) { flips += on ? '+' : '-'; });
    game.show(box, 10, 400);
    game.click(box);
    game.run(rt::Seconds(0.2));
    game.click(box);
    // No time has passed since the second click, so the selection changes at once. Only the
    // emission of clicked is delayed, and the second one is dropped as too quick.
    EXPECT_EQ(flips, "+-");
    EXPECT_FALSE(box.part("selectMark").visible());
    EXPECT_EQ(game.after(1), "c");
}

// During a press, an answer may disable the button, or its panel may close.
TEST(HButton, EmitsNoClickIfItBecomesUntouchable) {
    const struct {
        const char* name;
        std::function<void(Buttons&)> act;
    } cases[] = {{"disabled", [](Buttons& g) { g.a.setEnabled(false); }},
                 {"hidden", [](Buttons& g) { g.a.setVisible(false); }},
                 {"on a panel that closes", [](Buttons& g) { g.a.content().parent()->setInteractive(false); }},
                 {"removed", [](Buttons& g) { g.a.removeFromParent(); }}};
    for (const auto& c : cases) {
        Buttons game;
        game.click(game.a);
        // After 0.05 seconds the press has begun, but its click is not yet due.
        game.run(rt::Seconds(0.05));
        c.act(game);
        EXPECT_EQ(game.after(1), "") << c.name;
    }
}

TEST(HButton, KeepsAPositionSetDuringThePress) {
    Buttons game;
    game.click(game.a);
    game.run(rt::Seconds(0.05));
    game.a.setPosition(10, 120);
    game.run(rt::Seconds(0.05));
    // The growing button is shifted up a little from its new y of 120. At the end it must rest
    // there and not return to the 20 where the press began.
    EXPECT_NEAR(game.a.y(), 118, 2);
    EXPECT_EQ(game.after(1), "a");
    EXPECT_EQ(game.a.content().position(), rt::Point(10, 120));
}
