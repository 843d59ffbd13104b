/*
 * Drives a carousel of cards with simulated presses, moves and frames, and checks which card ends
 * up in the middle and which signals are sent. The fixture counts the cards made, the changes of
 * the middle card and the taps, so that a test can also show that something did not happen.
 * Positions are measured within the holder, whose own offset of 10 therefore plays no part in
 * them.
 */
#include "ui/TestScreen.h"
#include "ui/list/HDisplayObjectList.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

struct Carousel : testing::Test, TestScreen {
    std::shared_ptr<rt::Clip> holder = clip(10, 10);
    int made = 0, changes = 0;
    std::vector<int> taps;
    HDisplayObjectList list{*holder, {500, 120}};

    Carousel() {
        director.addToLayer(layer::modules, holder);
        list.clickItem.connect(scope, [this](int i) { taps.push_back(i); });
        list.changeItem.connect(scope, [this] { ++changes; });
        list.show(10'000, [this](int) { return ++made, plate(100, 100); });
    }
    // The speed at the release decides what follows. A rest before it lets the finger stand still,
    // so the list only snaps, and more steps make the same way slower.
    void flick(float dx, rt::Seconds rest = rt::Seconds(0), int steps = 3) {
        stage.pointerDown({250, 60});
        for (int i = 1; i <= steps; ++i) frame(), stage.pointerMove({250 + dx * float(i) / float(steps), 60});
        run(rest);
        stage.pointerUp({250 + dx, 60});
        run(rt::Seconds(1.5));
    }
};

TEST_F(Carousel, CentresTheSelectedCard) {
    EXPECT_EQ(list.centerIndex(), 2);
    const rt::DisplayObject& middle = *list.card(2);
    EXPECT_FLOAT_EQ(middle.boundsIn(*holder).middle().x, 250);
    EXPECT_FLOAT_EQ(middle.boundsIn(*holder).middle().y, 60);
    EXPECT_FLOAT_EQ(middle.scaleX(), 1);
    // The middle card covers 200 to 300, so a gap of 10 remains between the two.
    EXPECT_FLOAT_EQ(list.card(1)->boundsIn(*holder).right(), 190);
    EXPECT_FLOAT_EQ(list.card(0)->scaleX(), 0.68f);
    EXPECT_FLOAT_EQ(list.card(0)->colour().factor[0], 0.52f);
    // Only the cards near the middle are made, out of 10,000 entries.
    EXPECT_LE(made, 6);

    list.centerOnIndex(9'999);
    run(rt::Seconds(1));
    EXPECT_EQ(list.centerIndex(), 9'999);
    // There is no card after the last one, so this must not count as a second change.
    list.next();
    run(rt::Seconds(1));
    EXPECT_EQ(changes, 1);
}

TEST_F(Carousel, DragsContinueWithNewCards) {
    stage.pointerDown({250, 60});
    frame(), stage.pointerMove({100, 60});
    // The new cards arrive while the finger is down, with card 2 in the middle again. Only the
    // last 10 units of the drag apply to them: 250 - 10 = 240.
    list.show(20, [](int) { return plate(100, 100); });
    frame(), stage.pointerMove({90, 60});
    EXPECT_NEAR(list.card(2)->boundsIn(*holder).middle().x, 240, 1);
    // Leaving the stage ends the drag, so the card is back in the middle and not at 240.
    holder->removeFromParent();  // during the drag
    stage.pointerUp({90, 60});
    director.addToLayer(layer::modules, holder);
    EXPECT_FLOAT_EQ(list.card(2)->boundsIn(*holder).middle().x, 250);
}

TEST_F(Carousel, FlicksContinueAndDragsSnap) {
    flick(-60, rt::Seconds(0.3));
    EXPECT_EQ(list.centerIndex(), 3);
    // Both flicks move 50 per frame, 400 / 8 and 150 / 3. This one goes on by four cards, from 3
    // to 7, whereas the short one gets past 6 from the same start.
    flick(-400, {}, 8);  // as fast as the next one, but longer than 200 ms
    EXPECT_EQ(list.centerIndex(), 7);
    list.centerOnIndex(3, false);
    flick(-150);
    EXPECT_GT(list.centerIndex(), 6);
    flick(2000);
    EXPECT_EQ(list.centerIndex(), 0);
    EXPECT_FLOAT_EQ(list.card(0)->boundsIn(*holder).middle().x, 250);
    // The four flicks count, but the jump by centerOnIndex(3, false) doesn't.
    EXPECT_EQ(changes, 4);
    EXPECT_TRUE(taps.empty());
}

TEST_F(Carousel, TapsEmitTheIndexOfTheCard) {
    // A tap beside the middle reports the card that was hit but doesn't bring it to the middle.
    click(360, 60);
    EXPECT_EQ(taps, std::vector{3});
    EXPECT_EQ(list.centerIndex(), 2);
    run(rt::Seconds(1));
    EXPECT_EQ(changes, 0) << "nothing has moved";

    stage.pointerDown({360, 60});
    stage.pointerMove({360, 100});
    stage.pointerUp({360, 100});
    EXPECT_EQ(taps.size(), 2u) << "vertical movement is ignored";

    // This switches off taps as well as drags.
    list.scrollEnabled = false;
    click(360, 60);
    flick(-150);
    EXPECT_EQ(taps.size(), 2u);
    EXPECT_EQ(list.centerIndex(), 2);

    list.scrollEnabled = true;
    holder->removeFromParent();
    holder.reset();  // a screen may be destroyed before its list
    list.clean();
    EXPECT_EQ(list.centerIndex(), -1);
    click(360, 60);
    EXPECT_EQ(taps.size(), 2u);
}

}  // namespace
}  // namespace korvale
