/*
 * Tests skeletal figures with a GPU device that only records what is drawn. A small arm baked from
 * JSON supplies the tables, and the fixture wraps them in one data object that several figures can
 * share. Some tests step a figure directly and read its frame number; others let frame() advance
 * and draw the whole tree and then compare the recorded quads. Screen positions, shadows and
 * pointer events are checked after such a frame. Tests that need other tables change a copy of the
 * arm and replace the fixture's data before they create a figure.
 */
#include "runtime/TestRuntime.h"
#include "runtime/gpu/Recorder.h"
#include "runtime/sound/Tone.h"
#include "tarnBones/Animation.h"
#include "tarnBones/Quad.h"
#include "tarnBones/RenderManager.h"
#include "tools/bones/Baker.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <set>

namespace korvale::tarn {
namespace {

// The two parts of 10 by 20 hang below each other and are centred on x 0, so the resting figure
// covers x -5 to 5 and y 0 to 40. The hook has no part and adds no quad; it only gives equipment
// of type 2 its place. The movements have 10 and 4 frames, so a table with one entry per frame
// needs 14.
AnimationTables arm() {
    return bones::bake(nlohmann::json::parse(R"({
        "page": [64, 64],
        "bones": [{"name": "upper", "at": [0, 0], "part": [0, 0, 10, 20, 5, 0]},
                  {"name": "lower", "on": "upper", "at": [0, 20], "part": [0, 0, 10, 20, 5, 0], "tint": [1, 0, 0, 1]},
                  {"name": "hook", "at": [30, 40], "wears": 2}],
        "movements": [{"name": "rest", "frames": 10, "keys": {}},
                      {"name": "wave", "frames": 4, "loop": false, "keys": {"lower": [0, 90]}}]})"));
}

// Each member needs those above it: the tree draws on the device, the skin is stored in the tree's
// texture table, and the data refers to that table and the skin. Their order must not change.
struct AnimationTest : testing::Test {
    rt::gpu::Recorder device;
    RenderManager tree{device};
    std::uint32_t skin = tree.textures.createTextureByBitmapData(std::make_shared<rt::Image>(64, 64));
    std::shared_ptr<AnimationData> data = std::make_shared<AnimationData>(arm(), tree.textures, std::vector{skin});

    AnimationTest() { tree.stage.reSize(640, 480); }

    // Advances the tree, draws it, and returns the quads.
    std::vector<ShaderPrograms::Quad> frame(double seconds) {
        device.drawn.clear();
        tree.advance(seconds);
        tree.draw();
        std::vector<ShaderPrograms::Quad> quads;
        for (const auto& drawn : device.drawn) {
            // A draw without vertex constants has no quads to copy.
            if (drawn.vertexConstants.empty()) continue;
            const std::size_t had = quads.size();
            // Six indices make a quad, so a count of 12 adds two. The quads of later draw calls
            // are appended, which keeps the drawing order. The constants must not be longer than
            // the quads counted here, because all their bytes are copied.
            quads.resize(had + std::size_t(drawn.count / 6));
            std::memcpy(&quads[had], drawn.vertexConstants.data(), drawn.vertexConstants.size());
        }
        return quads;
    }
};

TEST_F(AnimationTest, AdvancesFramesWithTime) {
    Animation figure(data);
    // The steps add up to 0.4, 0.8 and 1.2 frames. The frame number is the whole part: 0, 0, 1.
    for (const std::size_t frame : {0u, 0u, 1u}) {
        figure.advanceFrame(0.4f);
        EXPECT_EQ(figure.frameID(), frame);
    }
    // 1.2 + 8 = 9.2, which is in the last of the 10 frames.
    figure.advanceFrame(8);
    EXPECT_EQ(figure.frameID(), 9u);
    figure.advanceFrame(1);
    figure.advanceFrame(0.4f);
    EXPECT_EQ(figure.frameID(), 0u) << "the movement loops";

    figure.playMovement("wave", false);
    // 3.5 is still in the last frame. The next step gives 4.5, past the 4 frames of a movement
    // that doesn't loop, so playing ends.
    figure.advanceFrame(3.5f);
    figure.advanceFrame(1);
    EXPECT_FALSE(figure.isPlaying());
    EXPECT_EQ(figure.frameID(), 3u) << "stays on the last frame";
    int ends = 0;
    // With a callback, reaching the end calls it once and the figure goes on playing, unlike
    // above.
    figure.onLoopCallback = [&] { ++ends; };
    figure.playMovement("wave", false);
    figure.advanceFrame(4);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(figure.isPlaying());

    Animation skipping(data);
    skipping.playMovement("wave", false);
    skipping.advanceFrame(100);
    EXPECT_EQ(skipping.frameID(), 3u) << "one step exceeds the whole movement";

    // A frame number past the end is limited to the last frame, here 3.
    figure.stop("wave", 99);
    EXPECT_EQ(figure.frameID(), 3u);
    // An unknown name selects the first movement.
    figure.playMovement("no such one");
    EXPECT_EQ(figure.movement(), "rest");
    // There are two movements, so two steps end at the first one again.
    figure.playNextAction();
    figure.playNextAction();
    EXPECT_EQ(figure.movement(), "rest");
}

TEST_F(AnimationTest, PartsKeepTheirColoursOnlyIfPerfect) {
    Animation& figure = tree.stage.make<Animation>(data);
    figure.setPosition(100, 100);
    using Tint = std::array<float, 4>;
    constexpr Tint plain{1, 1, 1, 1}, red{1, 0, 0, 1};
    auto quads = frame(0);
    ASSERT_EQ(quads.size(), 2u);
    EXPECT_EQ(quads[0].tint, plain);
    EXPECT_EQ(quads[1].tint, red);
    EXPECT_EQ(device.drawn.size(), 1u);
    // Without this flag, the red tint of the lower bone is ignored and its part is drawn plain.
    figure.isPerfectAnimation = false;
    quads = frame(0);
    ASSERT_EQ(quads.size(), 2u);
    EXPECT_EQ(quads[1].tint, plain);
    // The flag of the shared data is enough to bring the tints back, although the figure's own
    // flag is still false.
    data->isPerfectAnimationByType = true;
    EXPECT_EQ(frame(0)[1].tint, red);
    EXPECT_EQ(figure.getBounds(), (rt::Rect{-5, 0, 10, 40}));
    EXPECT_TRUE(figure.hitTest({0, 30}));
    EXPECT_FALSE(figure.hitTest({8, 30}));
    // Turned by 90 degrees around its joint at (0, 20), the lower part covers x -20 to 0 and y 15
    // to 25.
    figure.stop("wave", 2);  // the lower half points to the left
    EXPECT_TRUE(figure.hitTest({-15, 20}));
}

// A figure has 2 quads, and each of its 3 shadows has 2 more, which gives 8 when all shadows are
// visible at once. Equipment doubles this to 16. At the end only the figures themselves are left.
TEST_F(AnimationTest, ShadowsFadeCompletely) {
    Animation& figure = tree.stage.make<Animation>(data);
    for (const std::size_t animations : {1u, 2u}) {
        if (animations == 2) figure.addAnimationByType(2, std::make_shared<Animation>(data));
        figure.setShadowEffect(3, 50, 200);
        std::size_t highest = 0, last = 0;
        for (int i = 0; i < 30; ++i) highest = std::max(highest, last = frame(0.04).size());
        EXPECT_EQ(highest, 8 * animations) << "equipment has shadows, too";
        EXPECT_EQ(last, 2 * animations);
        EXPECT_EQ(figure.numShadow(), 0);
    }
}

TEST_F(AnimationTest, ShadowsStartBehindTheFigureAndItsEquipment) {
    Animation& figure = tree.stage.make<Animation>(data);
    figure.addAnimationByType(2, std::make_shared<Animation>(data));
    // Draws the figure at its old place first. A shadow that started from a position of the last
    // frame would add a third place below.
    frame(0);
    figure.setPosition(200, 100);
    figure.setShadowEffect(1, 0, 1000);
    const auto quads = frame(0.04);
    EXPECT_EQ(quads.size(), 8u);
    std::set<std::pair<float, float>> places;
    // These two values are the quad's position on the stage. All parts of one figure share it, so
    // the set counts figures and not parts.
    for (const ShaderPrograms::Quad& quad : quads) places.emplace(quad.scaled[2], quad.scaled[3]);
    EXPECT_EQ(places.size(), 2u) << "one for the figure, one for the equipment";
}

TEST_F(AnimationTest, ShadowsMoveWithTheirReference) {
    auto& ground = tree.stage.make<DisplayObjectContainer>();
    Animation& figure = ground.make<Animation>(data);
    figure.setPosition(100, 100);
    // The shadow is bound to the ground instead of the stage, so it must scroll along with it.
    figure.setShadowEffect(1, 0, 1000, ground.weak_from_this());
    frame(0.04);
    frame(0.04);
    ground.setPosition(-50, 0);
    // The figure is still at -50 + 150 = 100 on the screen, but its shadow stays at 100 on the
    // ground, which is now -50 + 100 = 50.
    figure.setPosition(150, 100);  // follows the scrolling, and stays in place on the screen
    const auto quads = frame(0);
    ASSERT_EQ(quads.size(), 4u);
    // Converts from the range -1 to 1 back to pixels of the 640 wide stage: 0 becomes 320.
    const auto across = [](const ShaderPrograms::Quad& quad) { return (quad.scaled[2] + 1) * 320; };
    // Shadows are drawn before their figure, so the first two quads are the shadow's.
    EXPECT_FLOAT_EQ(across(quads[0]), 50);
    EXPECT_FLOAT_EQ(across(quads[2]), 100);
}

TEST_F(AnimationTest, SoundsPlayOnceWheneverTheirFrameIsReached) {
    const struct {
        std::size_t frame;
        // A count of -1 has no limit, 1 allows only the first loop, and 0 keeps the sound silent.
        int count, heard;
    } cases[]{{0, -1, 3}, {2, -1, 3}, {2, 1, 1}, {2, 0, 0}};
    for (const auto& c : cases) {
        Animation figure(data);
        int heard = 0;
        figure.setPlaySound([&] { ++heard; }, c.frame, c.count);
        // With steps of half a frame, two steps in a row show the same frame. The sound must still
        // be heard only once for it.
        for (int i = 0; i < 60; ++i) figure.advanceFrame(0.5f);  // nearly three loops
        EXPECT_EQ(heard, c.heard) << c.frame << ' ' << c.count;
    }
}

TEST(BoneSoundManager, KeepsTheFirstSoundOfAnId) {
    TestRuntime machine;
    rt::Sounds device(rt::Sounds::Output::None);
    BoneSoundManager sounds;
    const rt::SoundPtr kick = rt::test::tone(0.1), whistle = rt::test::tone(0.1);
    sounds.addSound(3, kick);
    // The id is taken, so the second sound is ignored.
    sounds.addSound(3, whistle);
    EXPECT_EQ(sounds.getSound(3), kick);
    const auto channel = sounds.playSound(3, 2);
    ASSERT_NE(channel, nullptr);
    // One tone lasts 0.1 seconds, so after 0.15 seconds only a repeated one is still playing.
    machine.run(rt::Seconds(0.15));
    EXPECT_TRUE(channel->playing()) << "plays twice";
    sounds.removeSound(3);
    EXPECT_FALSE(sounds.hasSound(3));
    // An id without a sound gives no channel instead of an error.
    EXPECT_EQ(sounds.playSound(3), nullptr);
}

TEST_F(AnimationTest, EquipmentIsPlacedOnItsBone) {
    Animation& figure = tree.stage.make<Animation>(data);
    figure.setPosition(100, 100);
    figure.setScale(2);
    const auto hat =
        std::make_shared<Animation>(std::make_shared<AnimationData>(arm(), tree.textures, std::vector{skin}));
    figure.addAnimationByType(2, hat);
    EXPECT_EQ(frame(0).size(), 4u);
    EXPECT_EQ(tree.stats().seen.equipped, 1);
    // The hook at (30, 40) is scaled with the figure: 100 + 2 * 30 = 160 and 100 + 2 * 40 = 180.
    EXPECT_EQ(hat->screen(), (rt::Point{160, 180}));

    // Pointer events on the hat go to the figure.
    int touched = 0;
    figure.on(TouchType::Over).connect([&](TouchEvent&) { ++touched; });
    // The hat inherits the scale and covers y 180 to 260 here, while the figure ends at 180. The
    // pointer is therefore over the hat alone.
    tree.touches.move({160, 250});
    frame(0);
    EXPECT_EQ(touched, 1);
    // A null animation takes the equipment off.
    figure.addAnimationByType(2, nullptr);
    EXPECT_EQ(figure.getAnimationByEquipType(2), nullptr);
}

TEST_F(AnimationTest, FiguresGlowTogetherWithTheirEquipment) {
    Animation& figure = tree.stage.make<Animation>(data);
    figure.setPosition(100, 100);
    figure.addAnimationByType(2, std::make_shared<Animation>(data));
    figure.setBlurFilter(std::make_shared<BlurFilter>());
    frame(0);
    const auto glows = [&] {
        return std::ranges::count(device.drawn, "tree glow", &rt::gpu::Recorder::Drawn::program);
    };
    EXPECT_EQ(glows(), 1);
    // These refer to the recorder's list, which frame() clears, so they must not be used after the
    // next call.
    const rt::gpu::Recorder::Drawn &first = device.drawn.front(), &last = device.drawn.back();
    EXPECT_EQ(first.count / 6, 4) << "both in one draw call";
    ASSERT_NE(first.target, nullptr);
    // The figure covers y 100 to 140 and its hat 140 to 180. Their 80 pixels need the next power
    // of two, 128.
    EXPECT_EQ(first.target->shape.height, 128) << "large enough for both";
    EXPECT_EQ(last.target, nullptr);
    tree.stage.removeChildren();

    // Equipment can glow alone.
    const auto hat = std::make_shared<Animation>(data);
    // The hat wears something itself, and both share the single glow.
    hat->addAnimationByType(2, std::make_shared<Animation>(data));
    hat->setBlurFilter(std::make_shared<BlurFilter>());
    tree.stage.make<Animation>(data).addAnimationByType(2, hat);
    frame(0);
    EXPECT_EQ(glows(), 1);
}

TEST_F(AnimationTest, ThrowsIfAFigureWouldWearItself) {
    const auto figure = std::make_shared<Animation>(data), hat = std::make_shared<Animation>(data);
    figure->addAnimationByType(2, hat);
    // Both the direct loop and the one through the hat are refused. The check comes before any
    // change, so the figure keeps its hat.
    EXPECT_THROW(figure->addAnimationByType(2, figure), std::invalid_argument);
    EXPECT_THROW(hat->addAnimationByType(2, figure), std::invalid_argument);
    EXPECT_EQ(figure->getAnimationByEquipType(2), hat.get());
}

TEST_F(AnimationTest, InnerChildrenAreVisibleInFramesThatListThem) {
    AnimationTables tables = arm();
    tables.embedFrames.clear();
    // One record for each of the 14 frames. Only that of frame 1 has a nonzero second value, and
    // together with the single entry 1 below it lists child 1 there.
    for (std::uint32_t i = 0; i < 14; ++i) tables.embedFrames.add(std::array{0u, i == 1 ? 1u : 0u, 0u, 0u, 0u, 0u, 0u});
    tables.children.add(std::int8_t(1));
    data = std::make_shared<AnimationData>(tables, tree.textures, std::vector{skin});
    const auto figure = std::make_shared<Animation>(data);
    const std::shared_ptr<DisplayObject> children[]{std::make_shared<Quad>(4, 4, 0), std::make_shared<Quad>(4, 4, 0)};
    for (const auto& child : children) figure->addInnerChild(child);
    tree.stage.addChild(figure);
    frame(0);
    // Inner children become children of the figure's parent, next to the figure. That is why they
    // have to leave the stage together with it.
    EXPECT_EQ(children[1]->parent(), &tree.stage);
    EXPECT_FALSE(children[1]->visible());
    frame(0.05);
    EXPECT_TRUE(children[1]->visible());
    EXPECT_FALSE(children[0]->visible());
    figure->removeFromParent();
    EXPECT_EQ(tree.stage.numChildren(), 0) << "removed with the figure";
}

TEST_F(AnimationTest, HitMasksAndRidersFollowTheFrame) {
    AnimationTables tables = arm();
    tables.embedFrames.clear();
    for (std::uint32_t i = 0; i < 14; ++i) tables.embedFrames.add(std::array<std::uint32_t, 7>{});
    tables.hinders.add(std::array<std::int32_t, 2>{1, 4});  // one column of four cells
    // The cells are read from the highest bit down: 0x40 is 01000000, so the second cell is solid.
    // With a cell size of 10 it covers y 10 to 20.
    tables.hinders.add(std::uint8_t(0x40));                 // only the second one is solid
    tables.appendData["hitSize"] = "10";
    for (int i = 0; i < 14; ++i) tables.rides.add(std::array<float, 8>{float(i), 7, 1, 1});
    // Writing and reading the tables first checks that the added entries survive the file format,
    // too.
    data = std::make_shared<AnimationData>(AnimationTables::read(tables.write()), tree.textures, std::vector{skin});
    Animation& figure = tree.stage.make<Animation>(data);
    frame(0);
    EXPECT_FALSE(figure.hitTest({0, 5}));
    EXPECT_TRUE(figure.hitTest({0, 15}));
    EXPECT_FALSE(figure.hitTest({0, 25}));
    figure.setScale(-2, 2);
    frame(0);
    // Points are given in scaled coordinates: 35 / 2 = 17.5 is in the solid cell, 15 / 2 = 7.5 in
    // the empty one above it.
    EXPECT_TRUE(figure.hitTest({-9, 35}));
    EXPECT_FALSE(figure.hitTest({-9, 15}));
    figure.setScale(1);

    struct Rider final : IBoneRide {
        void updateNode(const BoneTransform& bone, rt::Point, rt::Point) override { at = bone.at; }
        rt::Point at;
    };
    const auto rider = std::make_shared<Rider>();
    figure.mountMovie = rider;
    frame(0.1);
    // After 0.1 seconds the figure is in frame 2, and the rider gets the entry of that frame. The
    // ride position below equals the entry of frame 0.
    EXPECT_EQ(rider->at, (rt::Point{2, 7}));
    EXPECT_EQ(figure.ridePosition(), (rt::Point{0, 7}));
    EXPECT_EQ(tree.stats().seen.mounted, 1);
}

// Truncated and corrupted files are refused, or draw less.
TEST_F(AnimationTest, InvalidFilesDontCrash) {
    const std::vector<std::uint8_t> file = arm().write();
    EXPECT_EQ(AnimationTables::read(file).movements.size(), 2u);
    for (std::size_t length = 0; length < file.size(); length += 13)
        EXPECT_THROW(AnimationTables::read(std::span(file).first(length)), std::runtime_error);
    // Inverts one byte at a time. Nothing is expected of the result: the file may be refused with
    // an exception or drawn somehow, but the program must survive.
    for (std::size_t at = 40; at < file.size(); at += 3) {
        std::vector<std::uint8_t> bad = file;
        bad[at] ^= 0xFF;
        try {
            const auto broken =
                std::make_shared<AnimationData>(AnimationTables::read(bad), tree.textures, std::vector{skin});
            if (broken->getMovementLength(0) > 1000) continue;  // valid, but takes too long
            tree.stage.make<Animation>(broken);
            frame(0.04);
            tree.stage.removeChildren();
        } catch (const std::exception&) {
        }
    }
}

}  // namespace
}  // namespace korvale::tarn
