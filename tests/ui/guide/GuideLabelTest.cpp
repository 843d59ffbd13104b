/*
 * Tests where the guide label puts its tip and its box, and that it is visible only while its
 * target is on the stage.
 */
#include "ui/TestHud.h"
#include "ui/guide/GuideLabel.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(GuideLabel, PointsAtItsTargetWhileThatIsOnTheStage) {
    TestHud game;
    const std::shared_ptr<rt::Clip> button = TestScreen::clip(240, 225);
    game.director.addToLayer(layer::modules, button);
    button->setPosition(500, 250);
    GuideLabel label;
    // The side is the direction in which the label points, so the tip touches the opposite edge.
    // The button spans x from 500 to 740 and y from 250 to 475: pointing left, the tip is at 740
    // and half the height, 250 + 112.5 = 362.5.
    const std::pair<GuideLabel::Side, rt::Point> cases[] = {{GuideLabel::Side::Left, {740, 362.5f}},
                                                            {GuideLabel::Side::Right, {500, 362.5f}},
                                                            {GuideLabel::Side::Up, {620, 475}},
                                                            {GuideLabel::Side::Down, {620, 250}}};
    for (const auto& [side, tip] : cases) {
        label.pointAt(*button, game.top(), "点击这里", side);
        EXPECT_EQ(label.content().position(), tip);
    }
    button->removeFromParent();
    EXPECT_FALSE(label.visible());
    game.director.addToLayer(layer::modules, button);
    EXPECT_TRUE(label.visible());
}

TEST(GuideLabel, StaysOnTheScreen) {
    TestHud game;
    GuideLabel label;
    // In a corner some sides have no room: pointing right at x = 0 would put the box off the
    // screen.
    for (const rt::Rect& target :
         {rt::Rect{0, 0, 40, 40}, {1240, 0, 40, 40}, {0, 680, 40, 40}, {1240, 680, 40, 40}, {200, 600, 880, 80}})
        for (const auto side :
             {GuideLabel::Side::Left, GuideLabel::Side::Right, GuideLabel::Side::Up, GuideLabel::Side::Down}) {
            SCOPED_TRACE(fmt::format("{},{} side {}", target.x, target.y, int(side)));
            label.pointAt(target, game.top(), "点击这里，选择你的第一名球员", side);
            const rt::Rect at = label.skin().find("mcBg")->boundsIn(game.top());
            EXPECT_EQ(at.intersected({0, 0, 1280, 720}), at);
            // The box is shrunk by one pixel, so that it may touch the target's edge but not cover
            // it.
            EXPECT_FALSE(at.grown(-1).overlaps(target));
        }
}
