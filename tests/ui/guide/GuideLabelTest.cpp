#include "ui/guide/GuideLabel.h"

#include "ui/Hud.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(GuideLabel, TouchesTheSideOfItsTargetWhileThatIsSeen) {
    Hud game;
    const std::shared_ptr<rt::Clip> button = Screen::clip(240, 225);
    game.director.addToLayer(layer::modules, button);
    button->setPosition(1035, 430);
    GuideLabel label;
    const std::pair<GuideLabel::Side, rt::Point> cases[] = {{GuideLabel::Side::Left, {1275, 542.5f}},
                                                            {GuideLabel::Side::Right, {1035, 542.5f}},
                                                            {GuideLabel::Side::Up, {1155, 655}},
                                                            {GuideLabel::Side::Down, {1155, 430}}};
    for (const auto& [side, tip] : cases) {
        label.pointAt(*button, game.top(), "点击这里", side);
        EXPECT_EQ(label.content().position(), tip);
    }
    button->removeFromParent();
    EXPECT_FALSE(label.visible());
    game.director.addToLayer(layer::modules, button);
    EXPECT_TRUE(label.visible());
}
