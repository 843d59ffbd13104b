/*
 * Checks how the director's layers are placed in windows of different shapes, and how modal
 * children block input. One table of window sizes gives the expected scale and offset, which the
 * same test then uses to turn design points into clicks. The mask test runs a table of removals
 * against one engine and searches the layers for the mask afterwards.
 */
#include "engine/LayerPlacement.h"
#include "engine/TestEngine.h"

#include <gtest/gtest.h>

#include <functional>

using namespace korvale;

TEST(Layers, FitTheWindowAndMapClicksToTheDesign) {
    // The design is 1280 x 720. At 2048 x 1536 the smaller ratio, 2048 / 1280 = 1.6, applies to
    // both axes; the height becomes 1152 and half of the remaining 384 is the offset of 192. At
    // 1366 x 768 and 1785 x 1000 the ratios are nearly equal, so each axis gets its own and no
    // border is left. At 1775 x 1000, slightly narrower than the design, the scale stays uniform
    // and leaves 0.78125 above.
    const struct {
        int width, height;
        rt::Point scale, offset;
    } windows[] = {
        {1280, 720, {1, 1}, {}},
        {1920, 1080, {1.5f, 1.5f}, {}},
        {1366, 768, {1.0671875f, 1.0666667f}, {}},
        {2048, 1536, {1.6f, 1.6f}, {0, 192}},
        {1280, 800, {1, 1}, {0, 40}},
        {2340, 1080, {1.5f, 1.5f}, {210, 0}},
        {1775, 1000, {1.38671875f, 1.38671875f}, {0, 0.78125f}},
        {1785, 1000, {1.39453125f, 1.3888889f}, {}},
    };
    for (const auto& p : windows) {
        SCOPED_TRACE(fmt::format("{}x{}", p.width, p.height));
        TestEngine game(p.width, p.height);
        const rt::Container& top = game.director.getLayer(layer::top);
        EXPECT_NEAR(top.scaleX(), p.scale.x, 1e-5);
        EXPECT_NEAR(top.scaleY(), p.scale.y, 1e-5);
        EXPECT_NEAR(top.x(), p.offset.x, 1e-3);
        EXPECT_NEAR(top.y(), p.offset.y, 1e-3);

        int clicks = 0;
        auto button = TestEngine::plate(100, 40);
        button->setPosition(1180, 680);  // lower right corner of the design
        button->clicked.connect(game.scope, [&](auto&) { ++clicks; });
        game.director.addToLayer(layer::modules, button);
        // In design units the button covers x from 1180 to 1280, so 1230 hits it and 1170 misses
        // by 10.
        game.click(1230 * p.scale.x + p.offset.x, 700 * p.scale.y + p.offset.y);
        game.click(1170 * p.scale.x + p.offset.x, 700 * p.scale.y + p.offset.y);
        EXPECT_EQ(clicks, 1);

        // A modal child blocks clicks on everything behind it, also beside the design.
        auto behind = TestEngine::plate(3000, 3000);
        // It reaches from -1000 to 2000 in design units, beyond the edges of each window above, so
        // both corner clicks would hit it without the modal child.
        behind->setPosition(-1000, -1000);
        behind->clicked.connect(game.scope, [&](auto&) { ++clicks; });
        game.director.addToLayer(layer::ground, behind);
        game.director.addToLayer(layer::pop, TestEngine::plate(10, 10), {.modal = true});
        game.click(1, 1);
        game.click(float(p.width) - 1, float(p.height) - 1);
        EXPECT_EQ(clicks, 1);
    }
}

TEST(Layers, ChildrenAreCentredInTheDesign) {
    TestEngine game(2048, 1536);
    auto child = TestEngine::plate(400, 200);
    game.director.addToLayer(layer::top, child, {.centre = true});
    // (1280 - 400) / 2 = 440 and (720 - 200) / 2 = 260: the position is in design units, whatever
    // the window's size.
    EXPECT_EQ(child->position(), (rt::Point{440, 260}));
    EXPECT_THROW(game.director.getLayer("noLayer"), std::runtime_error);
}

TEST(Layers, MoveAndScaleTogether) {
    TestEngine game;
    update2d({2, 3});
    setLayerPoint({5, 6});
    // Replaces the 6 set by setLayerPoint instead of adding to it, so it has to come second.
    setLayerOffsetY(7);
    for (const auto name : {layer::ground, layer::top}) {
        EXPECT_EQ(game.director.getLayer(name).position(), (rt::Point{5, 7}));
        EXPECT_EQ(game.director.getLayer(name).scaleY(), 3);
    }
}

// A is on popLayer, B and C are above it on topLayer, all modal. Each case removes children. The mask must then lie
// right below the newest remaining one, or be removed with the last one.
TEST(Layers, ModalMaskMovesBelowTheNewestRemainingChild) {
    TestEngine game;
    auto a = TestEngine::plate(10, 10), b = TestEngine::plate(10, 10), c = TestEngine::plate(10, 10);
    rt::Container &pop = game.director.getLayer(layer::pop), &top = game.director.getLayer(layer::top);
    auto group = rt::make<rt::Container>();

    // Removing c from popLayer, where it isn't a child, must change nothing. Leaving by
    // removeFromParent or by moving to another container must count as well, though neither goes
    // through the director. A child added twice needs a single removal.
    const struct {
        const char* name;
        std::function<void()> remove;
        rt::DisplayObject* above;  // the child above the mask; null: no mask
    } cases[] = {
        {"nothing is removed", [] {}, c.get()},
        {"the newest", [&] { game.director.removeToLayer(layer::top, *c); }, b.get()},
        {"one below", [&] { game.director.removeToLayer(layer::top, *b); }, c.get()},
        {"on another layer", [&] { game.director.removeToLayer(layer::pop, *c); }, c.get()},
        {"by itself", [&] { c->removeFromParent(); }, b.get()},
        {"into a group off the stage", [&] { group->add(c); }, b.get()},
        {"the layer is cleared", [&] { game.director.layers.clearLayerChild(layer::top); }, a.get()},
        {"all layers are cleared", [&] { game.director.layers.clearAllLayerChild(); }, nullptr},
        {"the newest was added twice",
         [&] {
             game.director.addToLayer(layer::top, c, {.modal = true});
             game.director.removeToLayer(layer::top, *c);
         },
         b.get()},
    };
    for (const auto& testCase : cases) {
        SCOPED_TRACE(testCase.name);
        // The cases share the plates and layers, so each starts by clearing them and adding a, b
        // and c in the same order.
        game.director.layers.clearAllLayerChild();
        game.director.addToLayer(layer::pop, a, {.modal = true});
        game.director.addToLayer(layer::top, b, {.modal = true});
        game.director.addToLayer(layer::top, c, {.modal = true});
        testCase.remove();

        std::size_t masks = 0;
        for (rt::Container* container : {&pop, &top})
            for (std::size_t i = 0; i < container->count(); ++i) {
                rt::DisplayObject& child = container->at(i);
                // Whatever isn't one of the three plates is counted as a mask.
                if (&child == a.get() || &child == b.get() || &child == c.get()) continue;
                ++masks;
                // A mask as the last child would cover nothing, and at(i + 1) would be out of
                // range.
                ASSERT_LT(i + 1, container->count());
                EXPECT_EQ(&container->at(i + 1), testCase.above);
            }
        EXPECT_EQ(masks, testCase.above ? 1u : 0u);
    }
}
