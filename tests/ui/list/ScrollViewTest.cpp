/*
 * Checks how a scroll view turns touches into motion: dragging, flicks, taps, overshoot and
 * paging. The fixture puts a long text into a ScrollView and counts the clicks that reach the
 * text, so a test can tell a tap from a drag. Touch points are in screen pixels, but positions are
 * read in design units; drag() converts between them.
 */
#include "ui/TestScreen.h"
#include "ui/list/ScrollView.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

// A text of 200 by 1000 in a viewport of 200 by 300, on a screen 1.5 times as large as the design.
struct ScrollViewTest : testing::Test, TestScreen {
    std::shared_ptr<rt::Clip> panel = clip(0, 0);
    std::shared_ptr<rt::Container> words = rt::make<rt::Container>();
    std::unique_ptr<ScrollView> scroll;
    int clicks = 0;

    ScrollViewTest() : TestScreen(1920, 1080) {
        words->add(plate(200, 1000));
        words->clicked.connect(scope, [this](rt::PointerEvent&) { ++clicks; });
        panel->add(words);
        scroll = std::make_unique<ScrollView>(*words, rt::Point{200, 300});
        director.addToLayer(layer::modules, panel);
    }
    // Drags by `dy` per frame, in design units.
    void drag(float dy, int frames, rt::Seconds rest = rt::Seconds(0)) {
        rt::Point at{150, 300};
        stage.pointerDown(at);
        // Each move falls into its own frame, so without a rest the finger is still moving at the
        // release. drag(-20, 5) moves it by 5 * 30 pixels, which is 100 units of the text.
        for (int i = 0; i < frames; ++i) at.y += dy * 1.5f, frame(), stage.pointerMove(at);
        run(rest);
        stage.pointerUp(at);
    }
};

TEST_F(ScrollViewTest, FollowsTheFingerAndStaysWhereItIsReleased) {
    // The rest of 0.2 seconds before the release prevents a flick.
    drag(-20, 5, rt::Seconds(0.2));
    EXPECT_FLOAT_EQ(scroll->position().y, 100);
    EXPECT_EQ(clicks, 0);
    run(rt::Seconds(1));
    EXPECT_FLOAT_EQ(scroll->position().y, 100);
    drag(-15, 1);  // within the touch slop
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, ContinuesAfterAFlickAndStopsAtItsEnd) {
    drag(-20, 5);
    EXPECT_FLOAT_EQ(scroll->position().y, 100);
    run(rt::Seconds(0.5));
    const float stopped = scroll->position().y;
    EXPECT_GT(stopped, 250);
    drag(0, 1);
    run(rt::Seconds(1));
    EXPECT_FLOAT_EQ(scroll->position().y, stopped);
    EXPECT_EQ(clicks, 0) << "the tap only stops the motion";
    // The flick would carry the text further, but it ends at 1000 - 300 = 700.
    drag(-60, 5);
    run(rt::Seconds(3));
    EXPECT_FLOAT_EQ(scroll->position().y, 700);
    EXPECT_FALSE(scroll->isMoving());

    scroll->scrollTo({0, 0}, false);
    drag(20, 10, rt::Seconds(0.2));
    EXPECT_LT(scroll->position().y, -20) << "it can be dragged beyond its start";
    EXPECT_GT(scroll->position().y, -100) << "but with resistance";
    run(rt::Seconds(0.5));
    EXPECT_FLOAT_EQ(scroll->position().y, 0);
}

TEST_F(ScrollViewTest, OnlyFlicksChangeThePage) {
    ScrollView pages({100, 100}, ScrollView::Orientation::Horizontal);
    pages.content().add(plate(350, 100));
    pages.pagingEnabled = true;
    std::vector<int> changes;
    pages.pageChanged.connect(scope, [&](int page) { changes.push_back(page); });
    director.addToLayer(layer::top, pages.view().shared_from_this());
    // dx is in screen pixels here: -30 is a movement of 20 units, and -90 one of 60.
    const auto swipe = [&](float dx, rt::Seconds rest) {
        stage.pointerDown({100, 50});
        frame();
        stage.pointerMove({100 + dx, 50});
        run(rest);
        stage.pointerUp({100 + dx, 50});
        run(rt::Seconds(0.5));
        return pages.position().x;
    };
    EXPECT_FLOAT_EQ(swipe(-30, rt::Seconds(0)), 100);
    // The finger rests before the release, so even 60 of 100 units don't turn the page, and the
    // view returns to 100.
    EXPECT_FLOAT_EQ(swipe(-90, rt::Seconds(0.3)), 100);
    EXPECT_FLOAT_EQ(swipe(30, rt::Seconds(0)), 0);
    EXPECT_FLOAT_EQ(swipe(30, rt::Seconds(0)), 0);
    EXPECT_EQ(changes, (std::vector{1, 0}));
    // Pages count from 0, and 10 is cut to the last one. Page 3 would start at 300, but the
    // content allows no more than 350 - 100 = 250.
    pages.scrollToPage(10, false);
    EXPECT_EQ(pages.currentPage(), 3);
    EXPECT_FLOAT_EQ(pages.position().x, 250) << "the last page ends with the content";
}

}  // namespace
}  // namespace korvale
