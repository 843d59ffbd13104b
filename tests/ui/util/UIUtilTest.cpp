/*
 * Checks the geometry of enlarged hit areas and of objects kept on the screen. The hit areas are
 * given in the part's own coordinates, the positions in units of the design, whatever the size of
 * the real screen.
 */
#include "ui/TestScreen.h"
#include "ui/util/DisplayUtil.h"
#include "ui/util/UIUtil.h"

#include <gtest/gtest.h>

using namespace korvale;
using rt::Point, rt::Rect;

TEST(EnlargeHitArea, GrowsFromItsAnchor) {
    const auto part = TestScreen::clip(100, 40);
    // The area becomes 150 by 48, which is 50 wider and 8 higher than the part. The anchor decides
    // where the surplus goes: the centre halves it (-25, -4), and a right anchor puts all 50 on
    // the left.
    const struct {
        Anchor anchor;
        Rect area;
    } cases[] = {{Anchor::Centre, {-25, -4, 150, 48}},      {Anchor::LeftTop, {0, 0, 150, 48}},
                 {Anchor::LeftBottom, {0, -8, 150, 48}},    {Anchor::LeftCentre, {0, -4, 150, 48}},
                 {Anchor::RightTop, {-50, 0, 150, 48}},     {Anchor::RightBottom, {-50, -8, 150, 48}},
                 {Anchor::RightCentre, {-50, -4, 150, 48}}, {Anchor::TopCentre, {-25, 0, 150, 48}},
                 {Anchor::BottomCentre, {-25, -8, 150, 48}}};
    for (const auto& c : cases) {
        // The same part is enlarged nine times, so the size must come from the part and not from
        // its previous hit area.
        UIUtil::enlargeHitArea(*part, {1.5f, 1.2f}, c.anchor);
        const Rect area = *part->hitArea();
        EXPECT_NEAR(area.x, c.area.x, 0.01) << int(c.anchor);
        EXPECT_NEAR(area.y, c.area.y, 0.01) << int(c.anchor);
        EXPECT_NEAR(area.width, c.area.width, 0.01);
        EXPECT_NEAR(area.height, c.area.height, 0.01);
    }
}

// The screen is 1.5 times as large as the design.
TEST(DisplayUtil, KeepsThingsOnTheScreen) {
    TestScreen game(1920, 1080);
    const auto object = TestScreen::clip(300, 100), anchor = TestScreen::clip(80, 80);
    game.director.addToLayer(layer::top, object);
    game.director.addToLayer(layer::top, anchor);

    // 1920 by 1080 pixels are 1280 by 720 units. An object of 300 by 100 therefore ends at 980 and
    // 620 at most.
    const Point kept[][2] = {
        {{-20, 10}, {0, 10}}, {{1100, 700}, {980, 620}}, {{50, -5}, {50, 0}}, {{400, 300}, {400, 300}}};
    for (const auto& [from, to] : kept) {
        object->setPosition(from);
        DisplayUtil::keepOnStage(*object);
        EXPECT_LT(distance(object->position(), to), 0.01) << from.x;
    }

    // The object goes to the right of the anchor, at 100 + 80. At 1000 it would end beyond 1280,
    // so it moves to the left: 1000 - 300.
    const Point beside[][2] = {{{100, 200}, {180, 200}}, {{1000, 200}, {700, 200}}, {{100, 700}, {180, 620}}};
    for (const auto& [at, to] : beside) {
        anchor->setPosition(at);
        EXPECT_LT(distance(DisplayUtil::placeBeside(*object, *anchor), to), 0.01) << at.x;
    }
}
