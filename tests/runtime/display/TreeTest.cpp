/*
 * Checks the display tree as scripts and players use it: sizes, adding and removing, pointer
 * input, shapes, clips and redraws. Most tests put objects on the stage of a TestRuntime, then
 * advance its time or send pointer events. Listeners append short words to a string, so that one
 * comparison covers both which events arrived and their order. Clips need the stage as well as
 * time, because they play only while they are on it.
 */
#include "runtime/TestRuntime.h"
#include "runtime/display/Clip.h"
#include "runtime/display/Shape.h"

#include <gtest/gtest.h>

using namespace rt;

namespace {
std::shared_ptr<Shape> plate(const Rect& area, float alpha = 1) {
    auto shape = make<Shape>();
    shape->rect(area, Colour{0xFFFFFF, alpha});
    return shape;
}
}  // namespace

TEST(Tree, SettingTheSizeScalesAlsoFromZero) {
    Container parent;
    auto& bar = parent.add(plate({0, 0, 200, 10}));
    // The shape is 200 wide, so a width of 50 means a scale of 0.25.
    bar.setWidth(50);
    EXPECT_FLOAT_EQ(bar.scaleX(), 0.25f);
    bar.setWidth(0);
    EXPECT_FLOAT_EQ(bar.width(), 0);
    // The scale is 0 by now, so the new one can't be derived from the current width. It has to
    // come from the unscaled 200, which gives 1.5.
    bar.setWidth(300);
    EXPECT_FLOAT_EQ(bar.width(), 300);
    bar.setPosition(10, 20);
    bar.setScale(1);
    // After a quarter turn about (10, 20), the length of 200 points down to y = 220, and the
    // thickness of 10 extends left to x = 0.
    bar.setRotation(90);
    EXPECT_NEAR(bar.width(), 10, 1e-3);
    const Rect turned = bar.boundsIn(parent);
    EXPECT_NEAR(turned.x, 0, 1e-3);
    EXPECT_NEAR(turned.bottom(), 220, 1e-3);
    bar.setRotation(0);
    // The scroll rectangle now decides the size: 50 wide, scaled by 2 to reach 100. Its offset of
    // 20 doesn't shift the bounds.
    bar.setScrollRect(Rect{20, 0, 50, 10});
    bar.setWidth(100);
    EXPECT_EQ(bar.boundsIn(parent), (Rect{10, 20, 100, 10}));
}

TEST(Tree, AddingAndRemovingEmitsEventsInOrder) {
    TestRuntime m;
    std::string events;
    auto group = make<Container>();
    auto leaf = make<Shape>();
    leaf->enteredStage.connect([&] { events += "+leaf "; });
    // The parent must still be set when a listener hears of the removal; "late" would show that it
    // was detached too early.
    leaf->leavingStage.connect([&] { events += leaf->parent() ? "-leaf " : "late "; });
    m.stage.added.connect([&](DisplayObject& o) { events += &o == group.get() ? "group " : "inner "; });
    m.stage.removing.connect([&](DisplayObject& o) { events += o.parent() ? "removing " : "late "; });
    // The group isn't on the stage yet, so no event is due.
    group->add(leaf);
    EXPECT_EQ(events, "");
    m.stage.add(group);
    group->add(leaf);  // only moves to the top: no event
    m.stage.remove(*group);
    EXPECT_EQ(events, "group +leaf removing -leaf ");
    // A container inside itself would make the tree a cycle.
    EXPECT_THROW(group->add(group), std::invalid_argument);
}

TEST(Tree, ListenersMayReparentARemovedChild) {
    TestRuntime m;
    auto &group = m.stage.add(make<Container>()), &other = m.stage.add(make<Container>());
    auto& leaf = group.add(make<Shape>());
    // Moves the group to another parent in the middle of its removal. The removal must notice this
    // and not detach it from there afterwards.
    group.removing.once(m.scope, [&](DisplayObject& o) { other.add(o.shared_from_this()); });
    m.stage.remove(group);
    EXPECT_EQ(group.parent(), &other);
    EXPECT_TRUE(leaf.onStage());
}

TEST(Tree, ChildrenAreFoundByPathAndIndex) {
    Container root;
    auto& a = root.add(make<Container>());
    auto& b = root.add(make<Container>());
    a.setName("mcTimer"), b.setName("b");
    auto& text = a.add(make<Shape>());
    text.setName("tfTime");
    EXPECT_EQ(root.findPath("mcTimer/tfTime"), &text);
    // The path exists, but the object found is a Shape, so asking for a Container gives null.
    EXPECT_EQ(root.findAs<Container>("mcTimer/tfTime"), nullptr);
    EXPECT_EQ(root.findPath("mcTimer/no"), nullptr);
    root.bringToTop(a);
    EXPECT_EQ(root.indexOf(a), 1);
    root.setIndex(a, 0);
    EXPECT_EQ(root.indexOf(b), 1);
    // An object without a name of its own gets one that starts with "instance".
    EXPECT_EQ(make<Shape>()->name().rfind("instance", 0), 0u);
}

// A blocker with alpha 0 covers the right half of a button of 100 × 100. Each case: where a click arrives.
TEST(Pointer, TheTopmostInteractiveObjectReceivesIt) {
    struct Case {
        const char* name;
        std::function<void(Container& button, Shape& blocker)> change;
        Point at;
        const char* events;
    };
    // Clicks pass from the object hit to its parents, not to siblings below it. The blocker
    // therefore keeps them from the button even with alpha 0, unless it is hidden or not
    // interactive.
    const Case cases[] = {
        {"free half", [](auto&, auto&) {}, {20, 50}, "button stage "},
        {"covered half", [](auto&, auto&) {}, {70, 50}, "blocker stage "},
        {"outside", [](auto&, auto&) {}, {170, 50}, "scene stage "},
        {"blocker not interactive", [](auto&, Shape& b) { b.setInteractive(false); }, {70, 50}, "button stage "},
        {"blocker hidden", [](auto&, Shape& b) { b.setVisible(false); }, {70, 50}, "button stage "},
        {"larger hit area",
         [](Container& b, auto&) {
             // Extends the hit area to x = 130, beyond the drawn plate, so 120 is inside.
             b.setHitArea(Rect{-30, 0, 160, 100});
         },
         {120, 50},
         "button stage "},
        {"scaled", [](Container& b, auto&) { b.setScale(2); }, {150, 50}, "button stage "},
        {"clipped by a scroll rectangle",
         [](Container& b, auto&) {
             // Only 10 x 10 units remain visible, and what is cut off can't be hit.
             b.setScrollRect(Rect{0, 0, 10, 10});
         },
         {20, 50},
         "scene stage "},
        {"moved by a scroll rectangle",
         [](Container& b, auto&) {
             // Content at x = 95 moves to 0, so a click at 20 means 115 inside the button, to the
             // right of its plate.
             b.setScrollRect(Rect{95, 0, 40, 100});
         },
         {20, 50},
         "scene stage "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        TestRuntime m;
        std::string events;
        auto& button = m.stage.add(make<Container>());
        button.add(plate({0, 0, 100, 100}));
        auto& blocker = m.stage.add(plate({50, 0, 50, 100}, 0));
        c.change(button, blocker);
        button.clicked.connect([&](PointerEvent&) { events += "button "; });
        blocker.clicked.connect([&](PointerEvent&) { events += "blocker "; });
        m.stage.clicked.connect([&](PointerEvent&) { events += "stage "; });
        // Emitted when the press hits no object, and before the stage's click.
        m.stage.scenePressed.connect([&](PointerEvent&) { events += "scene "; });
        m.click(c.at.x, c.at.y);
        EXPECT_EQ(events, c.events);
    }
}

TEST(Pointer, ClicksNeedPressAndReleaseOnTheSameObject) {
    TestRuntime m;
    std::string events;
    auto& left = m.stage.add(plate({0, 0, 50, 50}));
    auto& right = m.stage.add(plate({50, 0, 50, 50}));
    // Stopping the event keeps it from the stage, so clicks on the left plate add no 's'.
    left.clicked.connect([&](PointerEvent& e) { events += 'l', e.stop(); });
    right.clicked.connect([&](PointerEvent&) { events += 'r'; });
    left.doubleClicked.connect([&](PointerEvent&) { events += 'd'; });
    left.entered.connect([&](PointerEvent&) { events += '<'; });
    left.left.connect([&](PointerEvent&) { events += '>'; });
    m.stage.clicked.connect([&](PointerEvent&) { events += 's'; });
    // Press and release hit different plates, so neither is clicked; the stage, which contains
    // both, is.
    m.stage.pointerDown({10, 10}), m.stage.pointerUp({60, 10});
    EXPECT_EQ(events, "<>s");
    events.clear();
    // The second click is followed by a double click. The third doesn't make another pair with the
    // second.
    m.click(10, 10), m.click(12, 10), m.click(10, 10);
    EXPECT_EQ(events, "<lldl");
    events.clear();
    m.run(Seconds(1));
    // Cancelling makes the pointer leave the plate and produces no click.
    m.stage.pointerDown({10, 10}), m.stage.pointerCancel();
    EXPECT_EQ(events, ">");
}

TEST(Pointer, DragStaysInsideItsBounds) {
    TestRuntime m;
    auto& layer = m.stage.add(make<Container>());
    layer.setScale(2);
    auto& ball = layer.add(plate({0, 0, 10, 10}));
    m.stage.pointerDown({4, 4});
    m.stage.startDrag(ball, Rect{0, 0, 100, 0});
    // The layer's scale of 2 halves pointer positions. The plate was grabbed at 2 and the pointer
    // is now at 32, so x becomes 30; y is held at 0 by the bounds.
    m.stage.pointerMove({64, 30});
    EXPECT_EQ(ball.position(), (Point{30, 0}));
    m.stage.pointerMove({900, 30});
    EXPECT_EQ(ball.position(), (Point{100, 0}));
    m.stage.pointerUp({900, 30});
    m.stage.pointerMove({0, 0});
    EXPECT_EQ(ball.position(), (Point{100, 0}));
}

TEST(Shape, CurvedAndConcaveAreasAreHitInsideOnly) {
    Shape pie;  // a quarter disc
    pie.beginFill({0xFF0000, 0});
    // The middle of this curve is at (75, 75), so (95, 95) lies inside the bounds but outside the
    // area. The fill has alpha 0 and still counts for hits.
    pie.moveTo({0, 0}), pie.lineTo({100, 0}), pie.curveTo({100, 100}, {0, 100});
    pie.endFill();
    EXPECT_EQ(pie.localBounds(), (Rect{0, 0, 100, 100}));
    EXPECT_EQ(pie.hitTest({30, 30}), &pie);
    EXPECT_EQ(pie.hitTest({95, 95}), nullptr);
    Shape notched;  // an arrow; its notch is outside
    // At half height the arrow begins at x = 40, so 20 is in the notch and 60 inside.
    notched.polygon(std::array{Point{0, 0}, Point{100, 50}, Point{0, 100}, Point{40, 50}}, Colour{0});
    EXPECT_EQ(notched.hitTest({20, 50}), nullptr);
    EXPECT_EQ(notched.hitTest({60, 50}), &notched);
}

TEST(Clip, PlaysOnStageWithLabelsActionsAndTimedChildren) {
    TestRuntime m;
    auto clip = make<Clip>(10);
    auto star = plate({0, 0, 4, 4});
    // The star is on the timeline from frame 4 to 8 and glides from x = 0 to 40, which makes 20 at
    // frame 6.
    clip->addTimed(star, 4, 8, {{.frame = 4, .x = 0, .glide = true}, {.frame = 8, .x = 40}});
    clip->setLabel(6, "middle");
    // The clip isn't on the stage, so a second passes without moving it from frame 1.
    m.run(Seconds(1));
    EXPECT_EQ(clip->currentFrame(), 1);
    std::string events;
    // Without the stop, the clip would start again after its last frame.
    clip->setAction(10, [&] { events += "end ", clip->stop(); });
    m.stage.add(clip);
    EXPECT_FALSE(star->parent());
    m.run(Seconds(0.99));
    EXPECT_EQ(clip->currentFrame(), 10);
    EXPECT_EQ(events, "end ");
    clip->gotoAndStop("middle");
    EXPECT_EQ(star->parent(), clip.get());
    EXPECT_FLOAT_EQ(star->x(), 20);
    EXPECT_EQ(clip->labelAt(6), "middle");
    EXPECT_EQ(clip->labelAt(7), "");
    // An unknown label leaves the clip where it is, while a frame number that is too high, as
    // below, leads to the last frame.
    clip->gotoAndStop("no such label");
    EXPECT_EQ(clip->currentFrame(), 6);
    clip->gotoAndPlay(99);
    EXPECT_EQ(clip->currentFrame(), 10);
}

TEST(Clip, AutoplayingClipsPauseWhileTheStageIsIdle) {
    TestRuntime m;
    const Clip& decoration = m.stage.add(make<Clip>(7));
    Clip& started = m.stage.add(make<Clip>(7, false));
    started.play();
    // Runs for only a few frames, fewer than the 7 of the clips, so a playing clip can't come back
    // to the same frame and seem to stand still.
    const auto moves = [&](const Clip& clip) {
        const int frame = clip.currentFrame();
        m.run(Seconds(0.1));
        return clip.currentFrame() != frame;
    };
    m.stage.pointerDown({1, 1});
    m.run(Seconds(60));
    EXPECT_TRUE(moves(decoration));  // the pointer is still down
    m.stage.pointerUp({1, 1});
    // About 15 s after the release the stage isn't idle yet; after another 10 s it is. The
    // decoration then rests on its last frame, and the clip started by play() goes on.
    m.run(Seconds(15));
    EXPECT_TRUE(moves(decoration));
    m.run(Seconds(10));
    EXPECT_FALSE(moves(decoration));
    EXPECT_EQ(decoration.currentFrame(), 7);
    EXPECT_TRUE(moves(started));
    // Moving the pointer is enough to end the idle state.
    m.stage.pointerMove({2, 2});
    EXPECT_TRUE(moves(decoration));
}

TEST(Clip, PlayOnceCallsBackAtTheEnd) {
    TestRuntime m;
    Clip& clip = m.stage.add(make<Clip>(5));
    int ended = 0;
    // A second round shows that playOnce() can be repeated: it goes back to frame 1 and calls only
    // its own callback, once. A second of time would be enough for several loops of 5 frames.
    for (const int times : {1, 2}) {
        clip.playOnce([&] { ++ended; });
        EXPECT_EQ(clip.currentFrame(), 1);
        m.run(Seconds(1));
        EXPECT_EQ(ended, times);
        EXPECT_EQ(clip.currentFrame(), 5);
    }
    m.stage.add(make<Clip>(1)).playOnce([&] { ++ended; });
    EXPECT_EQ(ended, 3) << "a clip with a single frame ends at once";
}

TEST(Clip, NestedClipsRestartWhenTheyReappear) {
    TestRuntime m;
    auto& clip = m.stage.add(make<Clip>(10));
    auto holder = make<Container>();
    // The burst plays by itself and the other clip doesn't, which decides what happens when they
    // return to the stage.
    auto& burst = holder->add(make<Clip>(3));
    auto& state = holder->add(make<Clip>(3, false));
    burst.setAction(3, [&] { burst.stop(); });
    clip.addTimed(holder, 4, 8);
    clip.gotoAndPlay(4);
    state.gotoAndStop(2);
    m.run(Seconds(0.1));
    EXPECT_FALSE(burst.playing());
    clip.gotoAndStop(1);
    // The holder left the stage at frame 1 and returns at 5. The burst starts over although its
    // action had stopped it, and the other clip keeps the frame that was set.
    clip.gotoAndStop(5);
    EXPECT_TRUE(burst.playing());
    EXPECT_EQ(burst.currentFrame(), 1);
    EXPECT_EQ(state.currentFrame(), 2);

    m.stage.add(holder);  // another parent: the timeline leaves it there
    clip.gotoAndStop(6);
    EXPECT_EQ(holder->parent(), &m.stage);
}

TEST(Mask, ChangesRequestARedrawEvenOffStage) {
    TestRuntime m;
    auto& shown = m.stage.add(plate({0, 0, 10, 10}));
    auto mask = make<Shape>();
    shown.setMask(mask);
    // Draws nothing; the test only needs a render pass, which clears the request to draw.
    struct : Painter {
        void box(const Box&) override {}
        void picture(const ImageRegion&, const Rect&, Colour) override {}
        void triangles(std::span<const Point>, std::span<const std::uint8_t>, Colour) override {}
        void beginMask() override {}
        void endMask() override {}
        void popMask() override {}
    } painter;
    m.stage.render(painter);
    EXPECT_FALSE(m.stage.needsDraw());
    // The mask has no parent on the stage, so the change must reach the stage through the object
    // that it masks.
    mask->rect({0, 0, 5, 5}, Colour{0});
    EXPECT_TRUE(m.stage.needsDraw());
}
