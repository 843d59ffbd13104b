#include "runtime/gpu/Offscreen.h"
#include "runtime/gpu/Recorder.h"
#include "tarnBones/Quad.h"
#include "tarnBones/RenderManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace korvale::tarn {
namespace {

struct TreeTest : testing::Test {
    rt::gpu::Recorder device;
    RenderManager tree{device};
    std::vector<std::string> news;

    TreeTest() { tree.stage.reSize(1280, 720); }

    std::vector<std::string> draw() {
        device.drawn.clear();
        tree.draw(0.04);
        std::vector<std::string> programs;
        for (const auto& drawn : device.drawn) programs.push_back(drawn.program);
        return programs;
    }
    void listen(DisplayObject& node, const std::string& name) {
        constexpr std::array types{"move", "over", "out", "click", "down", "up"};
        for (std::size_t i = 0; i < types.size(); ++i)
            node.on(TouchType(i)).connect([=, this](TouchEvent& event) {
                news.push_back(
                    fmt::format("{} {} {},{} of {}", name, types[i], event.at.x, event.at.y, event.target->name));
            });
    }
    std::vector<std::string> heard() { return std::exchange(news, {}); }
};

using Words = std::vector<std::string>;

TEST_F(TreeTest, ParentsMoveScaleAndFadeTheirChildren) {
    auto& parent = tree.stage.make<DisplayObjectContainer>();
    parent.setPosition(100, 50);
    parent.setScale(2);
    parent.setAlpha(0.5f);
    Quad& quad = parent.make<Quad>(100, 50, 0xFF8000);
    quad.setPosition(10, 20);
    quad.setAlpha(0.5f);
    draw();
    EXPECT_EQ(quad.screen(), (rt::Point{120, 90}));
    EXPECT_FLOAT_EQ(quad.transform().alpha, 0.25f);
    EXPECT_FLOAT_EQ(quad.transform().x, 120 * 2 / 1280.f - 1);
    EXPECT_EQ(quad.getBounds(), (rt::Rect{0, 0, 200, 100}));

    Quad& other = tree.stage.make<Quad>(100, 50, 0);
    other.setPivot(0.5f, 0.5f);
    other.setScale(2);
    other.setPosition(300, 300);
    draw();
    EXPECT_EQ(other.screen(), (rt::Point{250, 275}));
    EXPECT_THROW(other.setX(std::nanf("")), std::invalid_argument);
    auto& inner = parent.make<DisplayObjectContainer>();
    EXPECT_THROW(inner.addChild(parent.shared_from_this()), std::invalid_argument);
}

TEST_F(TreeTest, OnlyWhatIsSeenIsDrawn) {
    EXPECT_EQ(draw(), Words{}) << "an empty stage";
    Quad& quad = tree.stage.make<Quad>(10, 10, 0);
    EXPECT_EQ(draw(), Words{"tree solid"});
    quad.setX(1400);
    EXPECT_EQ(draw(), Words{});
    quad.setX(0);
    quad.setVisible(false);
    EXPECT_EQ(draw(), Words{});
    quad.setVisible(true);
    quad.blendMode = Blend::Add;
    draw();
    ASSERT_EQ(device.drawn.size(), 1u);
    EXPECT_EQ(device.drawn[0].state.target, rt::gpu::Factor::One);
    device.lose();
    EXPECT_EQ(draw(), Words{});
    device.renew();
    EXPECT_EQ(draw(), Words{"tree solid"});
}

TEST_F(TreeTest, ABlurredContainerIsDrawnAsideAndLaidOnItsPlace) {
    auto& box = tree.stage.make<DisplayObjectContainer>();
    for (const float x : {100.f, 160.f}) box.make<Quad>(40, 40, 0xFFFFFF).setPosition(x, 200);
    box.setBlurFilter(std::make_shared<BlurFilter>(std::nullopt));
    EXPECT_EQ(draw(), (Words{"tree solid", "tree solid", "tree blur", "tree blur", "tree blur", "tree blur",
                             "tree blur", "tree blur", "tree copy"}));
    EXPECT_NE(device.drawn.front().target, nullptr);
    EXPECT_EQ(device.drawn.back().target, nullptr);
    box.setBlurFilter(std::make_shared<BlurFilter>());
    const Words glow = draw();
    EXPECT_EQ(glow.size(), 11u);
    EXPECT_EQ(glow[7], "tree glow");
    box.setBlurFilter(nullptr);
    EXPECT_EQ(draw(), (Words{"tree solid", "tree solid"}));
}

TEST_F(TreeTest, ThePointerIsTheFrontmostNodesAndGoesUp) {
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

    tree.touches.move({130, 70});
    draw();
    EXPECT_EQ(heard(), (Words{"front over 30,20 of front", "box over 30,20 of front"}));
    tree.touches.move({180, 70});
    draw();
    EXPECT_EQ(heard(), (Words{"front out 80,20 of front", "box out 80,20 of front", "back over 80,20 of back",
                              "box over 80,20 of back"}));
    tree.touches.press({180, 70});
    draw();
    tree.touches.release({180, 70});
    draw();
    EXPECT_EQ(heard(), (Words{"back down 80,20 of back", "box down 80,20 of back", "back up 80,20 of back",
                              "box up 80,20 of back", "back click 80,20 of back", "box click 80,20 of back"}));
    box.setTouchTarget(false);
    tree.touches.leave();
    draw();
    EXPECT_EQ(heard(), (Words{"back out 80,20 of box", "box out 80,20 of box"}));
}

TEST_F(TreeTest, NodesMayGoWhileTheyAreTold) {
    Quad& quad = tree.stage.make<Quad>(100, 100, 0);
    quad.on(TouchType::Down).connect([&](TouchEvent&) { quad.removeFromParent(); });
    tree.touches.press({10, 10});
    draw();
    EXPECT_EQ(tree.stage.numChildren(), 0);
    tree.stage.make<Quad>(100, 100, 0);
    tree.touches.release({10, 10});
    draw();
}

TEST(TreePixels, StandWhereTheyShould) {
    rt::gpu::Offscreen gpu;
    RenderManager tree(*gpu.device);
    tree.stage.reSize(64, 32);
    tree.stage.make<Quad>(8, 4, 0xFF0000).setPosition(16, 8);
    const auto target = gpu.device->makeTexture({.width = 64, .height = 32, .target = true});
    gpu.device->setTarget(target);
    gpu.device->clear({.colour = {{0, 0, 0, 1}}});
    tree.draw(0, target);
    const auto pixels = gpu.device->read({0, 0, 64, 32});
    const auto red = [&](int x, int y) { return int(pixels[std::size_t(y * 64 + x) * 4]); };
    EXPECT_EQ(red(16, 8), 255);
    EXPECT_EQ(red(23, 11), 255);
    EXPECT_EQ(red(15, 8), 0);
    EXPECT_EQ(red(16, 12), 0);
}

}  // namespace
}  // namespace korvale::tarn
