/*
 * Tests the display tree as a whole: layout, draw calls, clipping, filters and pointer events.
 * Most tests build nodes on the fixture's stage, and its draw() advances the tree, draws it on a
 * recording device and returns the names of the programs used. Pointer input is queued on the tree
 * and reaches the listeners with the next draw(), so each press, move or release is followed by
 * one. The tests at the end draw with a real device into a texture and compare its pixels.
 */
#include "runtime/gpu/Offscreen.h"
#include "runtime/gpu/Recorder.h"
#include "tarnBones/DataNode.h"
#include "tarnBones/ImageData.h"
#include "tarnBones/ParticleData.h"
#include "tarnBones/Quad.h"
#include "tarnBones/RenderManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace korvale::tarn {
namespace {

struct TreeTest : testing::Test {
    rt::gpu::Recorder device;
    RenderManager tree{device};
    std::vector<std::string> events;

    TreeTest() { tree.stage.reSize(1280, 720); }

    // Programs are listed in drawing order, one per draw call. The details of each call stay in
    // the device until the next draw().
    std::vector<std::string> draw() {
        device.drawn.clear();
        tree.advance(0.04);
        tree.draw();
        std::vector<std::string> programs;
        for (const auto& drawn : device.drawn) programs.push_back(drawn.program);
        return programs;
    }
    void listen(DisplayObject& node, const std::string& name) {
        // The names are matched to the touch types by index, so their order must be that of the
        // enumeration.
        constexpr std::array types{"move", "over", "out", "click", "down", "up"};
        for (std::size_t i = 0; i < types.size(); ++i)
            node.on(TouchType(i)).connect([=, this](TouchEvent& event) {
                // Logs the listening node first and the node that was hit last. They differ when
                // an event reaches a parent.
                events.push_back(
                    fmt::format("{} {} {},{} of {}", name, types[i], event.at.x, event.at.y, event.target->name));
            });
    }
    // Empties the list, so each check sees only the events since the last one.
    std::vector<std::string> takeEvents() { return std::exchange(events, {}); }
};

using Strings = std::vector<std::string>;

TEST_F(TreeTest, ChildrenInheritPositionScaleAndAlpha) {
    auto& parent = tree.stage.make<DisplayObjectContainer>();
    parent.setPosition(100, 50);
    parent.setScale(2);
    parent.setAlpha(0.5f);
    Quad& quad = parent.make<Quad>(100, 50, 0xFF8000);
    quad.setPosition(10, 20);
    quad.setAlpha(0.5f);
    draw();
    // The child's position is scaled by its parent: 100 + 2 * 10 = 120 and 50 + 2 * 20 = 90. The
    // alphas are multiplied: 0.5 * 0.5 = 0.25.
    EXPECT_EQ(quad.screen(), (rt::Point{120, 90}));
    EXPECT_FLOAT_EQ(quad.transform().alpha, 0.25f);
    // The renderer gets positions from -1 to 1 across the stage.
    EXPECT_FLOAT_EQ(quad.transform().x, 120 * 2 / 1280.f - 1);
    EXPECT_EQ(quad.getBounds(), (rt::Rect{0, 0, 200, 100}));

    Quad& other = tree.stage.make<Quad>(100, 50, 0);
    other.setPivot(0.5f, 0.5f);
    other.setScale(2);
    other.setPosition(300, 300);
    draw();
    // The pivot is the fixed point of scaling and doesn't move the node by itself. The middle
    // stays at (350, 325), and half the doubled size is (100, 50), which leaves (250, 275).
    EXPECT_EQ(other.screen(), (rt::Point{250, 275}));
    EXPECT_THROW(other.setX(std::nanf("")), std::invalid_argument);
    auto& inner = parent.make<DisplayObjectContainer>();
    // The parent would become its own descendant.
    EXPECT_THROW(inner.addChild(parent.shared_from_this()), std::invalid_argument);
}

TEST_F(TreeTest, PivotStaysInPlaceWhenScaledButNotWhenRotated) {
    Quad& quad = tree.stage.make<Quad>(100, 50, 0);
    quad.setPivot(0.5f, 0.5f);
    quad.setPosition(300, 300);
    const auto middle = [&] {
        draw();
        // Bounds are relative to the node, so its screen position is added to get the middle on
        // the stage.
        return quad.getBounds().moved(quad.screen().x, quad.screen().y).middle();
    };
    EXPECT_EQ(middle(), (rt::Point{350, 325}));
    quad.setScale(3);
    EXPECT_EQ(middle(), (rt::Point{350, 325}));
    quad.setScale(1);
    quad.setRotation(90);
    // Turning does move the middle. The tolerance is for the rounding of the rotation.
    EXPECT_LT(rt::distance(middle(), {300, 425}), 0.01f);
}

TEST(DisplayObject, HasNoStageAfterItsTreeIsDestroyed) {
    // The box is owned here and outlives the tree. When the tree is destroyed, it has to clear the
    // box's links, or they would point to a dead stage.
    const auto box = std::make_shared<DisplayObjectContainer>();
    const Quad& quad = box->make<Quad>(10, 10, 0);
    {
        rt::gpu::Recorder device;
        RenderManager tree(device);
        tree.stage.addChild(box);
        EXPECT_EQ(quad.stage(), &tree.stage);
    }
    EXPECT_EQ(quad.stage(), nullptr);
    EXPECT_EQ(box->parent(), nullptr);
}

TEST_F(TreeTest, HiddenNodesAreNotDrawn) {
    EXPECT_EQ(draw(), Strings{}) << "an empty stage";
    Quad& quad = tree.stage.make<Quad>(10, 10, 0);
    EXPECT_EQ(draw(), Strings{"tree solid"});
    // The stage is 1280 wide, so the node is completely outside and skipped.
    quad.setX(1400);
    EXPECT_EQ(draw(), Strings{});
    quad.setX(0);
    quad.setVisible(false);
    EXPECT_EQ(draw(), Strings{});
    quad.setVisible(true);
    quad.blendMode = Blend::Add;
    draw();
    ASSERT_EQ(device.drawn.size(), 1u);
    // Adding keeps all of the colour that is already there.
    EXPECT_EQ(device.drawn[0].state.target, rt::gpu::Factor::One);
    // Nothing is drawn while the device is lost. Afterwards the same tree draws again without any
    // setup.
    device.lose();
    EXPECT_EQ(draw(), Strings{});
    device.restore();
    EXPECT_EQ(draw(), Strings{"tree solid"});
}

TEST_F(TreeTest, BlurredContainersAreDrawnThroughATexture) {
    auto& box = tree.stage.make<DisplayObjectContainer>();
    for (const float x : {100.f, 160.f}) box.make<Quad>(40, 40, 0xFFFFFF).setPosition(x, 200);
    // Without a value, the filter only blurs: the content goes into a texture, six passes blur it,
    // and a copy puts it on the screen. That makes 8 draw calls.
    box.setBlurFilter(std::make_shared<BlurFilter>(std::nullopt));
    EXPECT_EQ(draw(), (Strings{"tree solid", "tree blur", "tree blur", "tree blur", "tree blur", "tree blur",
                               "tree blur", "tree copy"}));
    // Two quads with six indices each.
    EXPECT_EQ(device.drawn.front().count, 12) << "both in one draw call";
    EXPECT_NE(device.drawn.front().target, nullptr);
    EXPECT_EQ(device.drawn.back().target, nullptr);
    // A default filter glows instead, which takes two more calls.
    box.setBlurFilter(std::make_shared<BlurFilter>());
    const Strings glow = draw();
    EXPECT_EQ(glow.size(), 10u);
    EXPECT_EQ(glow[6], "tree glow");
    box.setBlurFilter(nullptr);
    EXPECT_EQ(draw(), (Strings{"tree solid"}));
}

TEST_F(TreeTest, BlurTextureCoversOnlyTheVisiblePart) {
    auto& box = tree.stage.make<DisplayObjectContainer>();
    // Only this quad counts: the second is far outside the stage and the third is hidden. Its 40
    // pixels and the margin fit into 64.
    box.make<Quad>(40, 40, 0).setPosition(100, 200);
    box.make<Quad>(40, 40, 0).setPosition(9000, 200);
    box.make<Quad>(3000, 3000, 0).setVisible(false);
    box.setBlurFilter(std::make_shared<BlurFilter>(std::nullopt));
    draw();
    EXPECT_EQ(device.drawn.front().target->shape.width, 64);

    tree.stage.reSize(2400, 1080);
    box.make<Quad>(2400, 40, 0);
    draw();
    EXPECT_EQ(device.drawn.front().target->shape.width, 2048) << "the maximum texture size";
    // The stage is 2 units wide in this range, so a fraction of the width is also the distance
    // from the centre to each side.
    std::array<float, 4> place{};  // the covered fraction of the stage, then its centre from -1 to 1
    std::memcpy(place.data(), device.drawn.back().vertexConstants.data(), sizeof place);
    // The limited texture is stretched when it is copied, so that it still reaches both edges of
    // the stage.
    EXPECT_LE(place[2] - place[0], -1);
    EXPECT_GE(place[2] + place[0], 1);
}

TEST_F(TreeTest, ContainerSizeIncludesAllChildren) {
    auto& box = tree.stage.make<DisplayObjectContainer>();
    EXPECT_EQ(box.getBounds(), rt::Rect{});
    box.make<Quad>(10, 10, 0).setPosition(20, 20);
    // The bounds start at the container's own origin and not at the first child.
    EXPECT_EQ(box.getBounds(), (rt::Rect{0, 0, 30, 30}));
    // Changes the scale: 60 instead of 30 doubles it horizontally, and the child then covers x 40
    // to 60.
    box.setWidth(60);
    box.setPosition(100, 100);
    EXPECT_FLOAT_EQ(box.width(), 60);
    draw();
    EXPECT_EQ(box.getBounds(), (rt::Rect{0, 0, 60, 30}));
    // A hit needs a child under the point, while containsPoint() accepts the whole bounds,
    // including their edge.
    EXPECT_TRUE(box.hitTest({50, 25}));
    EXPECT_FALSE(box.hitTest({25, 25}));
    EXPECT_TRUE(box.containsPoint({60, 30}));
    EXPECT_FALSE(box.containsPoint({61, 30}));
}

TEST_F(TreeTest, ClipStaysInPlaceWhenTheNodeMoves) {
    auto& box = tree.stage.make<DisplayObjectContainer>();
    Quad& quad = box.make<Quad>(100, 100, 0);
    quad.setPosition(5, 5);
    box.setPosition(200, 100);
    // The rectangle is relative to the node's position at this moment: 200 + 10 and 100 + 10.
    // Later moves of the node don't change it.
    box.setClipRect(rt::Rect{10, 10, 50, 40});  // before the first frame
    const auto scissor = [&] {
        draw();
        return device.drawn.back().state.scissor;
    };
    EXPECT_EQ(scissor(), (rt::gpu::PixelRect{210, 110, 50, 40}));
    box.setPosition(220, 100);
    EXPECT_EQ(scissor(), (rt::gpu::PixelRect{210, 110, 50, 40}));
    // The quad's own clip replaces that of its parent. Their intersection would start at y 110 and
    // not at 105.
    quad.setClipRect(rt::Rect{0, 0, 9, 9});
    EXPECT_EQ(scissor(), (rt::gpu::PixelRect{225, 105, 9, 9}));
    // Removing the parent's clip removes the child's as well.
    box.setClipRect({});
    EXPECT_EQ(scissor(), std::nullopt);
}

TEST_F(TreeTest, ResetRestoresTheDefaults) {
    const auto quad = std::make_shared<Quad>(10, 10, 0);
    // There is no pointer position without a stage.
    EXPECT_THROW(quad->mouse(), std::logic_error);
    tree.stage.addChild(quad);
    quad->setPosition(30, 40);
    quad->setAlpha(0.5f);
    quad->blendMode = Blend::Add;
    int clicks = 0;
    quad->on(TouchType::Down).connect([&](TouchEvent&) { ++clicks; });
    tree.touches.press({32, 43});
    draw();
    // Relative to the node: 32 - 30 and 43 - 40.
    EXPECT_EQ(quad->mouse(), (rt::Point{2, 3}));
    quad->setRotation(90);
    quad->reset();
    EXPECT_EQ(quad->parent(), nullptr);
    tree.stage.addChild(quad);
    // The reset node is at the origin again, so this press hits it. The count below stays at 1,
    // because its listeners are gone.
    tree.touches.press({2, 3});
    draw();
    EXPECT_EQ(quad->screen(), rt::Point{});
    EXPECT_EQ(quad->getBounds(), (rt::Rect{0, 0, 10, 10}));
    EXPECT_EQ(quad->transform().alpha, 1);
    EXPECT_EQ(clicks, 1);
}

// Many nodes share few draw calls. Nodes that need another state are drawn between them.
TEST_F(TreeTest, NodesShareDrawCallsAndKeepTheirOrder) {
    for (int i = 0; i < 100; ++i) tree.stage.make<Quad>(10, 10, 0);
    auto& particles = tree.stage.make<DataNode<ParticleData>>();
    // Notes how many draw calls came before the particles. The function draws nothing itself, so
    // it adds no call to the list.
    std::vector<std::size_t> before;
    particles.data.renderIndex =
        tree.renderer.pushParticleDrawFunction([&](rt::gpu::Device&) { before.push_back(device.drawn.size()); });
    tree.stage.make<Quad>(10, 10, 0);
    tree.stage.make<Quad>(10, 10, 0).blendMode = Blend::Add;
    draw();
    std::vector<int> quads;
    for (const auto& drawn : device.drawn) quads.push_back(drawn.count / 6);
    // A draw call takes 64 quads, so the first 100 need two. The particles interrupt the batch,
    // and the blend mode of the last quad needs a call of its own.
    EXPECT_EQ(quads, (std::vector{64, 36, 1, 1}));
    EXPECT_EQ(before, std::vector<std::size_t>{2});
}

TEST_F(TreeTest, OverlayShowsTheTestedBoundsAndQuads) {
    tree.touches.isShow2D = true;
    tree.stage.make<Quad>(100, 100, 0);
    tree.stage.make<Quad>(50, 50, 0);
    const auto lines = [&] {
        draw();
        // The overlay is made of quads, too. The two nodes themselves are subtracted.
        return tree.stats().quads - 2;
    };
    // Four lines for each of the two rectangles.
    EXPECT_EQ(lines(), 8u) << "the bounds of both";
    tree.touches.move({10, 10});
    // The search starts at the front and ends at the hit, so the larger quad is not tested: 4
    // lines for the bounds and 5 for the quad.
    EXPECT_EQ(lines(), 9u) << "bounds and quad of the node under the pointer";
    tree.touches.move({60, 60});
    // The pointer misses the smaller quad, so both are tested: 8 + 5 = 13.
    EXPECT_EQ(lines(), 13u) << "bounds of both, and the quad of the other";
}

TEST_F(TreeTest, PointerEventsGoToTheFrontmostNodeAndItsParents) {
    auto& box = tree.stage.make<DisplayObjectContainer>();
    box.name = "box";
    box.setPosition(100, 50);
    Quad& back = box.make<Quad>(100, 100, 0);
    Quad& front = box.make<Quad>(50, 50, 0);
    back.name = "back";
    front.name = "front";
    listen(back, "back");
    listen(front, "front");
    listen(box, "box");

    // The box is at (100, 50), so the event is at (30, 20) in it. Both quads are there, and the
    // later one is in front.
    tree.touches.move({130, 70});
    draw();
    EXPECT_EQ(takeEvents(), (Strings{"front over 30,20 of front", "box over 30,20 of front"}));
    tree.touches.move({180, 70});
    draw();
    // The pointer never left the box, but a new target still sends it an out and an over event.
    EXPECT_EQ(takeEvents(), (Strings{"front out 80,20 of front", "box out 80,20 of front", "back over 80,20 of back",
                                     "box over 80,20 of back"}));
    tree.touches.press({180, 70});
    draw();
    tree.touches.release({180, 70});
    draw();
    // A click needs a press and a release on the same node and comes after the up event.
    EXPECT_EQ(takeEvents(), (Strings{"back down 80,20 of back", "box down 80,20 of back", "back up 80,20 of back",
                                     "box up 80,20 of back", "back click 80,20 of back", "box click 80,20 of back"}));
    // From now on the box is reported as the target instead of its child. The child still gets its
    // event.
    box.setTouchTarget(false);
    tree.touches.leave();
    draw();
    EXPECT_EQ(takeEvents(), (Strings{"back out 80,20 of box", "box out 80,20 of box"}));
}

TEST_F(TreeTest, UntouchableNodesLetThePointerThrough) {
    Quad& button = tree.stage.make<Quad>(100, 100, 0);
    int clicks = 0;
    button.on(TouchType::Click).connect([&](TouchEvent&) { ++clicks; });
    // In each case another quad of the same size is in front of the button, changed so that the
    // pointer has to pass through it and its container.
    const std::pair<const char*, void (*)(Quad&)> cases[]{
        {"hidden", [](Quad& front) { front.setVisible(false); }},
        {"untouchable", [](Quad& front) { front.touchable = false; }},
        {"clipped",
         [](Quad& front) {
             // The press at (50, 50) is outside this rectangle.
             front.setClipRect(rt::Rect{0, 0, 20, 20});
         }},
    };
    for (const auto& [how, change] : cases) {
        auto& box = tree.stage.make<DisplayObjectContainer>();
        change(box.make<Quad>(100, 100, 0));
        tree.touches.press({50, 50});
        // Press and release are handled in separate frames.
        draw();
        tree.touches.release({50, 50});
        draw();
        EXPECT_EQ(std::exchange(clicks, 0), 1) << how;
        // Otherwise the box would remain in front of the button in the next case.
        box.removeFromParent();
    }
}

TEST_F(TreeTest, ListenersCanRemoveTheirNode) {
    Quad& quad = tree.stage.make<Quad>(100, 100, 0);
    // The node disappears while its own event is being delivered. The reference must not be used
    // after this.
    quad.on(TouchType::Down).connect([&](TouchEvent&) { quad.removeFromParent(); });
    tree.touches.press({10, 10});
    draw();
    EXPECT_EQ(tree.stage.numChildren(), 0);
    // The release arrives when the pressed node is gone and a new one is in its place. The test
    // passes if nothing crashes.
    tree.stage.make<Quad>(100, 100, 0);
    tree.touches.release({10, 10});
    draw();
}

TEST(TreePixels, NodesAreDrawnAtTheirPosition) {
    rt::gpu::Offscreen gpu;
    RenderManager tree(*gpu.device);
    tree.stage.reSize(64, 32);
    for (int i = 0; i < 70; ++i) tree.stage.make<Quad>(1, 1, 0);  // more than one draw call takes
    tree.stage.make<Quad>(8, 4, 0xFF0000).setPosition(16, 8);
    const auto target = gpu.device->makeTexture({.width = 64, .height = 32, .target = true});
    gpu.device->setTarget(target);
    gpu.device->clear({.colour = {{0, 0, 0, 1}}});
    tree.advance(0);
    tree.draw(target);
    const auto pixels = gpu.device->read({0, 0, 64, 32});
    const auto red = [&](int x, int y) { return int(pixels[std::size_t(y * 64 + x) * 4]); };
    // The quad covers x 16 to 23 and y 8 to 11. The checks are its first and last pixels and the
    // neighbours just outside.
    EXPECT_EQ(red(16, 8), 255);
    EXPECT_EQ(red(23, 11), 255);
    EXPECT_EQ(red(15, 8), 0);
    EXPECT_EQ(red(16, 12), 0);

    // Copies the next frame, for the last request only.
    const auto copy = std::make_shared<rt::Image>(20, 40), other = std::make_shared<rt::Image>(20, 40);
    int copied = 0;
    // The second request replaces this one: its callback would add 10, and its image stays empty.
    tree.drawBitmapData(other, [&] { copied += 10; });
    tree.drawBitmapData(copy, [&] { ++copied; });
    tree.stageColor = 0x0000FF;
    tree.draw(target);
    // The request is used up by the first of these frames, so the second copies nothing.
    tree.draw(target);
    EXPECT_EQ(copied, 1);
    const auto pixel = [&](const rt::Image& image, int x, int y) {
        // The image is 20 wide, unlike the stage of 64.
        const auto* at = &image.pixels()[std::size_t(y * 20 + x) * 4];
        return std::array<int, 4>{at[0], at[1], at[2], at[3]};
    };
    EXPECT_EQ(pixel(*copy, 17, 9), (std::array{255, 0, 0, 255}));
    EXPECT_EQ(pixel(*copy, 15, 9), (std::array{0, 0, 255, 255}));
    // The image is 40 high but the stage only 32, so the rows from 32 on stay transparent.
    EXPECT_EQ(pixel(*copy, 15, 35), (std::array{0, 0, 0, 0})) << "below the stage";
    EXPECT_EQ(pixel(*other, 17, 9), (std::array{0, 0, 0, 0}));
}

// Draws the tree and returns its pixels as RGBA.
std::vector<std::uint8_t> pixelsOf(rt::gpu::Offscreen& gpu, RenderManager& tree) {
    const int width = int(tree.stage.stageWidth()), height = int(tree.stage.stageHeight());
    tree.advance(0);
    // The read below names no texture, so it relies on the target that was drawn last.
    tree.draw(gpu.device->makeTexture({.width = width, .height = height, .target = true}));
    return gpu.device->read({0, 0, width, height});
}

TEST(TreePixels, NodesOnTheirOwnColourAreInvisible) {
    rt::gpu::Offscreen gpu;
    const auto identity = std::make_shared<ColorFilter>();
    // A change of 0 leaves the colours as they are.
    identity->adjustSaturation(0);
    for (const std::uint32_t colour : {0xFFFFFFu, 0u}) {
        RenderManager tree(*gpu.device);
        tree.stage.reSize(64, 32);
        tree.stageColor = colour;
        const auto picture = std::make_shared<rt::Image>(16, 16);
        // Only the middle is filled. The transparent border around it must not show up when the
        // picture is drawn at fractions of a pixel and rotated.
        picture->fill({4, 4, 8, 8}, 0xFF000000 | colour);
        const std::uint32_t texture = tree.textures.createTextureByBitmapData(picture);
        for (int i = 0; i < 4; ++i) {  // opaque, half transparent, with a colour filter, both
            auto& node = tree.stage.make<DataNode<ImageData>>(tree.textures);
            node.data.setTexture(texture);
            node.setPosition(float(i) * 14.3f, 4.4f);
            node.setRotation(10);
            node.setAlpha(i % 2 ? 0.5f : 1);
            if (i > 1) node.addColorFilter(identity);
        }
        tree.stage.make<Quad>(8, 8, colour).setAlpha(0.5f);
        const std::vector<std::uint8_t> pixels = pixelsOf(gpu, tree);
        // Each byte is compared: alpha is 255 everywhere, and the colours are 255 on white and 0
        // on black.
        for (std::size_t i = 0; i < pixels.size(); ++i)
            ASSERT_NEAR(pixels[i], i % 4 == 3 || colour ? 255 : 0, 2) << "at " << i / 4 % 64 << ", " << i / 4 / 64;
    }
}

TEST(TreePixels, AlphaBlendsWithTheBackground) {
    rt::gpu::Offscreen gpu;
    RenderManager tree(*gpu.device);
    tree.stage.reSize(64, 32);
    tree.stageColor = 0;
    tree.stage.make<Quad>(8, 8, 0xFFFFFF).setAlpha(0.5f);
    const auto picture = std::make_shared<rt::Image>(6, 6);  // smaller than its texture
    picture->fill({0, 0, 6, 6}, 0xFFFFFFFF);
    auto& node = tree.stage.make<DataNode<ImageData>>(tree.textures);
    node.data.setTexture(tree.textures.createTextureByBitmapData(picture));
    node.setPosition(32, 0);
    // 6 pixels become 24, so the picture covers x 32 to 55 and y 0 to 23. Its last pixel must not
    // mix with the unused part of the texture.
    node.setScale(4);
    const std::vector<std::uint8_t> pixels = pixelsOf(gpu, tree);
    const auto red = [&](int x, int y) { return int(pixels[std::size_t(y * 64 + x) * 4]); };
    // Half of white over black.
    EXPECT_NEAR(red(4, 4), 128, 2);
    EXPECT_EQ(red(32, 0), 255);
    EXPECT_EQ(red(55, 23), 255) << "opaque up to the edge";
    EXPECT_EQ(red(56, 23), 0);
}

TEST(TreePixels, RotationComesBeforeOrAfterScaling) {
    rt::gpu::Offscreen gpu;
    for (const bool scalesFirst : {false, true}) {
        // The flag is read while the tree is created. It is static, so it is reset at once and
        // doesn't affect other tests.
        ShaderPrograms::isScaleAfterRotation = scalesFirst;
        RenderManager tree(*gpu.device);
        ShaderPrograms::isScaleAfterRotation = false;
        tree.stage.reSize(64, 32);
        Quad& quad = tree.stage.make<Quad>(8, 4, 0xFF0000);
        quad.setPosition(32, 16);
        quad.setRotation(90);
        tree.stageColor = 0;
        tree.advance(0);
        tree.draw(gpu.device->makeTexture({.width = 64, .height = 32, .target = true}));
        const auto pixels = gpu.device->read({0, 0, 64, 32});
        const auto isRed = [&](int x, int y) { return pixels[std::size_t(y * 64 + x) * 4] == 255; };
        // Turned in pixels, the quad becomes 4 wide and 8 high. In stage units it is 8 * 2 / 64 =
        // 0.25 by 4 * 2 / 32 = 0.25, a square, so turning it there keeps its shape on the screen.
        EXPECT_EQ(isRed(30, 22), !scalesFirst) << "4 pixels wide, 8 high";
        EXPECT_EQ(isRed(25, 17), scalesFirst) << "still 8 pixels wide";
    }
}

}  // namespace
}  // namespace korvale::tarn
