/*
 * Points the guide at one of two plates and checks who receives touches while it is shown, hidden
 * or dismissed. The fixture counts the pointer's three signals and the presses that get through to
 * the neighbour. Frames must run before the pointer reacts to parts of the screen that come or go.
 */
#include "modules/guide/GuidePointer.h"
#include "ui/TestHud.h"
#include "ui/guide/TipsLabelManager.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

struct GuidePointerTest : testing::Test {
    TestHud game;
    TipsLabelManager labels;
    std::shared_ptr<rt::Shape> target = TestEngine::plate(100, 60), neighbour = TestEngine::plate(100, 60);
    GuidePointer pointer;
    rt::Scope scope;
    int pressed = 0, dismissed = 0, lost = 0, neighbourPressed = 0;

    GuidePointerTest() {
        rt::Container& screens = game.director.getLayer(layer::modules);
        screens.add(target).setPosition(600, 300);
        screens.add(neighbour).setPosition(200, 300);
        // Counts touches that the guide lets through to a plate it doesn't point at.
        neighbour->clicked.connect(scope, [this](rt::PointerEvent&) { ++neighbourPressed; });
        pointer.done.connect(scope, [this] { ++pressed; });
        pointer.missed.connect(scope, [this] { ++dismissed; });
        pointer.lost.connect(scope, [this] { ++lost; });
    }
    // The skin is on the top layer only while the pointer is shown, so finding it tells the two
    // states apart.
    bool frames() { return game.top().find("GuideRectSkin") != nullptr; }
};

TEST_F(GuidePointerTest, OnlyTheTargetCanBePressed) {
    pointer.press(target);
    EXPECT_TRUE(frames());
    game.touch(*neighbour);
    EXPECT_EQ(neighbourPressed, 0);
    game.touch(*target);
    EXPECT_EQ(pressed, 1);
    game.touch(*neighbour);  // the remaining dimming doesn't block touches
    EXPECT_EQ(neighbourPressed, 1);
}

TEST_F(GuidePointerTest, ThreeTapsElsewhereDismissIt) {
    pointer.press(target);
    // The first two taps elsewhere are merely blocked; the third emits missed and removes the
    // frame.
    for (int tap = 0; tap < 3; ++tap) game.touch(*neighbour);
    EXPECT_EQ(dismissed, 1);
    EXPECT_FALSE(frames());
    game.touch(*neighbour);
    EXPECT_EQ(neighbourPressed, 1);
}

TEST_F(GuidePointerTest, IsHiddenWhileAPanelIsOpen) {
    struct Panel : IModuleTarget {
        rt::DisplayObject& target() override { return *shape; }
        std::shared_ptr<rt::Shape> shape = TestEngine::plate(1280, 720);
    } panel;
    pointer.press(target);
    game.popLayer.openPanel(panel);
    EXPECT_FALSE(frames());
    game.popLayer.closePanel(panel);
    // The pointer returns while frames run, not within closePanel.
    game.run(rt::Seconds(1));
    EXPECT_TRUE(frames());
}

TEST_F(GuidePointerTest, WaitsForAnUnavailableTargetUntilTheTimeout) {
    // Covers the whole design on a layer above the target, which therefore can't be pressed yet.
    const auto panel = TestEngine::plate(1280, 720);
    game.director.getLayer(layer::pop).add(panel);
    pointer.press(target);
    EXPECT_FALSE(frames());
    panel->removeFromParent();
    game.run(rt::Seconds(1));
    EXPECT_TRUE(frames());
    target->removeFromParent();
    game.run(rt::Seconds(1));
    EXPECT_FALSE(frames());
    EXPECT_EQ(lost, 0);
    // One second without the target only hides the pointer. After 13 s in all, the timeout has
    // passed and lost is emitted once.
    game.run(rt::Seconds(12));
    EXPECT_EQ(lost, 1);
    EXPECT_EQ(pressed, 0);
}

}  // namespace
}  // namespace korvale
