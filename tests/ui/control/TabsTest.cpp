/*
 * Tests the tab bar, the panels behind tabs and the radio group on one simple skin. The controls
 * report through record(), which writes a word and the index into a shared string. after()
 * advances the time and takes that string, so the tests check both the order of events and the
 * moment they arrive.
 */
#include "ui/TestScreen.h"
#include "ui/control/RadioGroup.h"
#include "ui/control/TabPanel.h"

#include <gtest/gtest.h>

using namespace korvale;

namespace {
// Four tabs of 100 by 40, one below the other.
std::shared_ptr<rt::Clip> tabs(bool mark = false) {
    auto skin = rt::make<rt::Clip>();
    const auto add = [&](const std::string& name, float y) {
        auto& part = skin->add(TestScreen::clip(100, 40));
        part.setName(name);
        part.setY(y);
    };
    // The mark starts away from the tabs, so a y of 0 later shows that the bar itself has placed
    // it.
    if (mark) add("selectMark", 300);
    for (int i = 0; i < 4; ++i) add(fmt::format("tab{}", i), float(i) * 40);
    // Lies on tab 2, whose y is 2 * 40 = 80.
    add("lock2", 80);
    return skin;
}

struct Tabs : TestScreen {
    std::string events;
    void touch(int tab) { click(50, float(tab) * 40 + 20); }
    std::string after(double seconds) {
        run(rt::Seconds(seconds));
        return std::exchange(events, "");
    }
    auto record(const char* what) {
        return [this, what](int index) { events += fmt::format("{}{} ", what, index); };
    }
};
}  // namespace

TEST(TabBar, EmitsTheSelectionWhenTheMarkHasArrived) {
    Tabs game;
    TabBar bar(tabs(true), TabBar::Orientation::Vertical);
    bar.changed.connect(game.scope, game.record("tab"));
    bar.lockedClicked.connect(game.scope, game.record("locked"));
    game.show(bar);
    const rt::DisplayObject& mark = bar.part("selectMark");
    EXPECT_EQ(mark.y(), 0);
    // The mark lies on the first tab although nothing is selected yet.
    EXPECT_EQ(bar.selected(), -1);
    bar.select(0);  // the mark is already there
    EXPECT_EQ(game.after(0.05), "tab0 ");

    game.touch(3);
    // The mark slides to the touched tab first, and the selection is emitted between 0.1 and 0.3
    // seconds after the touch.
    EXPECT_EQ(game.after(0.1), "");
    EXPECT_EQ(game.after(0.2), "tab3 ");
    EXPECT_EQ(mark.y(), 120);
    EXPECT_LT(bar.tab(0).colour().factor[0], 1);
    EXPECT_EQ(bar.tab(3).colour(), rt::ColourTransform());
    // Touching the selected tab does nothing, whereas select() emits it again.
    game.touch(3);
    EXPECT_EQ(game.after(1), "");
    bar.select(3);
    EXPECT_EQ(game.after(0.1), "tab3 ");

    bar.setLockedTabs({1, 2});
    EXPECT_TRUE(bar.part("lock2").visible());
    // A locked tab reports the touch, but the selection stays at 3.
    game.touch(2);
    EXPECT_EQ(game.after(1), "locked2 ");
    EXPECT_EQ(bar.selected(), 3);
    // Indices outside of the four tabs are ignored.
    bar.select(4);
    bar.select(-1);
    EXPECT_EQ(game.after(1), "");
}

TEST(TabBar, TheMarkDoesntSlideOnANewScreen) {
    Tabs game;
    game.run(rt::Seconds(1));
    TabBar bar(tabs(true), TabBar::Orientation::Vertical);
    bar.changed.connect(game.scope, game.record("tab"));
    game.show(bar);
    bar.select(3);
    // No frame has run since select(), so the mark has jumped to 3 * 40 = 120.
    EXPECT_EQ(bar.part("selectMark").y(), 120);
    EXPECT_EQ(game.after(0.05), "tab3 ");
}

TEST(TabPanel, WaitsUntilThePreviousPanelHasClosed) {
    Tabs game;
    struct Panel final : IPanel {
        Panel(int id, Tabs& game) : IPanel(TestScreen::clip(10, 10)), id(id), game(game) {}
        void show() override { game.events += fmt::format("+{} ", id); }
        void hide(std::function<void()> done) override {
            game.events += fmt::format("-{} ", id);
            // Closing takes 0.3 seconds, so a test can select another tab before done is called.
            rt::frames().after(scope_, rt::Millis(300), done);
        }
        int id;
        Tabs& game;
    };
    auto skin = rt::make<rt::Clip>();
    skin->add(tabs()).setName("tab");
    skin->add(TestScreen::clip(10, 10)).setName("panelContainer");
    TabPanel panel(skin);
    for (int i = 0; i < 4; ++i) panel.setPanel(i, std::make_unique<Panel>(i, game));
    panel.changed.connect(game.scope, game.record("tab"));
    game.show(panel);

    panel.selectTab(0);
    EXPECT_EQ(game.after(1), "+0 tab0 ");
    // Selecting the open panel shows it again without hiding it.
    panel.selectTab(0);
    EXPECT_EQ(game.after(1), "+0 tab0 ");
    panel.selectTab(1);
    // The change is emitted at once, but panel 1 has to wait for panel 0.
    EXPECT_EQ(game.after(0.1), "-0 tab1 ");
    panel.selectTab(3);  // while panel 0 is still closing
    // Panel 1 was still waiting, so it is skipped: it neither opens nor closes, and panel 0 isn't
    // hidden twice.
    EXPECT_EQ(game.after(1), "tab3 +3 ");
    EXPECT_EQ(panel.clip("panelContainer").count(), 1u);
    EXPECT_EQ(panel.shownIndex(), 3);

    // Several selections in one frame: only the last one counts.
    panel.selectTab(1);
    panel.selectTab(1);
    EXPECT_EQ(game.after(1), "-3 tab1 +1 ");
    panel.selectTab(1);
    panel.selectTab(2);
    // Had the first selection counted, panel 1 would have been shown again, with a "+1 tab1".
    EXPECT_EQ(game.after(1), "-1 tab2 +2 ");
}

TEST(RadioGroup, OnlyTheSelectedOneIsOpaque) {
    Tabs game;
    RadioGroup group(tabs());
    group.changed.connect(game.scope, game.record("radio"));
    game.show(group);
    game.touch(1);
    // The opacity changes with the touch, before time passes; the event is read afterwards.
    EXPECT_FLOAT_EQ(group.clip("tab0").alpha(), 0.8f);
    EXPECT_FLOAT_EQ(group.clip("tab1").alpha(), 1);
    EXPECT_EQ(game.after(1), "radio1 ");
    // Setting the index that is already selected emits nothing.
    group.setSelectIndex(1);
    EXPECT_EQ(game.after(1), "");
}
