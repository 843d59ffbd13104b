/*
 * Checks the 3D match view: the drawn scene, the camera and the flight of the ball. The scene
 * tests place the same set of men, let the camera run for three simulated seconds and draw one
 * frame. Offscreen is used where pixels are compared, Recorder where only the amount of texture
 * data counts. The camera and ball tests need no device; they feed positions step by step and look
 * at the resulting numbers.
 */
#include "data/match/Motion.h"
#include "render3d/MatchScene.h"
#include "runtime/gpu/Offscreen.h"
#include "runtime/gpu/Recorder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <ranges>
#include <vector>

namespace korvale {
namespace {

// Gives each slot its own pose and place, so that the figures differ from each other.
std::vector<Bones> menAroundTheMiddle() {
    std::vector<Bones> bones;
    for (int i = 0; i < playerSlots; ++i)
        bones.push_back(placeBones(runPose(0.1f * float(i), 5, 0), {float(i - 11), float(i % 5 - 2), 0}));
    return bones;
}

TEST(MatchScene, LooksTheSameAfterAContextLoss) {
    rt::gpu::Offscreen gpu;
    MatchScene scene(*gpu.device);
    MatchCameraControl camera(16.f / 9);
    camera.followView();
    for (int i = 0; i < 90; ++i) camera.update(1.0 / 30, nullptr);
    const std::vector<Bones> bones = menAroundTheMiddle();
    const auto picture = [&] {
        // The target is made anew for each picture, so the second one doesn't depend on a texture
        // from before the loss.
        const auto target = gpu.device->makeTexture({.width = 320, .height = 180, .target = true});
        gpu.device->setTarget(target);
        gpu.device->clear({.colour = {{0, 0, 0, 1}}, .depth = 1.f, .stencil = 0});
        MatchScene::Frame frame;
        frame.camera = &camera;
        frame.bones = bones;
        scene.draw(frame);
        return gpu.device->read({0, 0, 320, 180});
    };
    const auto before = picture();
    // Counts pixels with much green and little red; each has four bytes, red first. More than half
    // of the 57,600 must match, otherwise two blank pictures would pass the comparison below.
    const auto grass = std::ranges::count_if(std::views::iota(0, 320 * 180), [&](int i) {
        return before[std::size_t(i) * 4 + 1] > 90 && before[std::size_t(i) * 4] < 90;
    });
    EXPECT_GT(grass, 320 * 180 / 2);
    gpu.device->lose();
    gpu.device->restore();
    EXPECT_EQ(picture(), before);
}

TEST(MatchScene, RedrawsOnlyChangedKits) {
    rt::gpu::Recorder gpu;
    MatchScene scene(gpu);
    MatchCameraControl camera(16.f / 9);
    camera.followView();
    for (int i = 0; i < 90; ++i) camera.update(1.0 / 30, nullptr);
    const std::vector<Bones> bones = menAroundTheMiddle();
    const auto paintedFor = [&](int firstNumber) {
        // texturePixels is a running total, so the difference is what this one frame has added.
        const std::size_t before = gpu.texturePixels;
        // Sets the kits of all slots again, but only slot 0 can differ from the previous call.
        for (int i = 0; i < playerSlots; ++i) scene.setKit(std::size_t(i), {.shirtNumber = i == 0 ? firstNumber : i});
        MatchScene::Frame frame;
        frame.camera = &camera;
        frame.bones = bones;
        scene.draw(frame);
        return gpu.texturePixels - before;
    };
    // The first call also pays for everything that a first frame needs, so its result is ignored.
    // The second, with equal kits, must add nothing, and the third may repaint only slot 0.
    paintedFor(10);
    EXPECT_EQ(paintedFor(10), 0u);
    const std::size_t one = paintedFor(7);
    EXPECT_GT(one, 0u);
    EXPECT_LT(one, 3u * kitSize * kitSize);
}

TEST(MatchScene, PreparingCreatesAllTexturesOfTheFirstFrame) {
    rt::gpu::Recorder gpu;
    MatchScene scene(gpu);
    for (int i = 0; i < playerSlots; ++i) scene.setKit(std::size_t(i), {.shirtNumber = i});
    int pieces = 0;
    while (scene.prepare()) ++pieces;
    // Each call of prepare() does one piece of the work and returns false when none is left. More
    // pieces than slots show that the work is finely divided.
    EXPECT_GT(pieces, playerSlots);
    // Taken after preparing, so whatever the first draw still had to create would show up as a
    // difference.
    const std::size_t before = gpu.texturePixels;
    MatchCameraControl camera(16.f / 9);
    camera.followView();
    for (int i = 0; i < 90; ++i) camera.update(1.0 / 30, nullptr);
    const std::vector<Bones> bones = menAroundTheMiddle();
    MatchScene::Frame frame;
    frame.camera = &camera;
    frame.bones = bones;
    scene.draw(frame);
    EXPECT_EQ(gpu.texturePixels, before);
}

// The camera centres the ball. If a high ball would leave the screen, it moves back and then turns, but keeps the
// players below visible.
TEST(MatchCamera, KeepsHighBallsVisible) {
    for (const int turn : {0, 1, 2, 3})
        for (const float height : {0.f, 6.f, 12.f, 20.f}) {
            SCOPED_TRACE(testing::Message() << height << " m, turned " << turn << " times");
            MatchCameraControl camera(16.f / 9);
            camera.followView();
            // Up is negative y, so a height of 20 becomes y = -20.
            const glm::vec3 ball(10, -height, -5);
            camera.drag(float(turn) * -450, 0);
            camera.release();
            for (int i = 0; i < 200; ++i) camera.update(1.0 / 30, &ball);
            // The second point lies on the ground directly below the ball.
            const glm::vec2 seen = camera.project(ball), ground = camera.project({ball.x, 0, ball.z});
            EXPECT_LT(std::abs(seen.x), .05f);
            EXPECT_LT(seen.y, .9f);
            EXPECT_GT(ground.y, -.5f);
            // Of the tested heights, only 12 and 20 make the camera move back. At 0 and 6 it stays
            // near and centres the spot below the ball.
            EXPECT_EQ(height > 6, camera.sight().near < .99f);
            if (height <= 6) {
                EXPECT_LT(std::abs(ground.y), .05f);
            }
        }
}

TEST(BallFlight, NetBulgesOnlyForShotsIntoTheGoal) {
    // Moves the ball along x for 40 frames of 1/30 s and returns the deepest bulge seen. From 40
    // with steps of 0.8, it reaches 54 after 18 steps and rests there. The result stays exactly 0
    // if the net doesn't move.
    const auto bulgeAfter = [](float fromX, float step, float stopsAt, float z) {
        BallFlight flight;
        float clock = 0, deepest = 0, x = fromX;
        for (int i = 0; i < 40; ++i, clock += 1.f / 30) {
            flight.step({x, -1, z}, clock);
            deepest = std::max(deepest, flight.bulge(clock).depth);
            x = std::min(x + step, stopsAt);
        }
        return deepest;
    };
    EXPECT_GT(bulgeAfter(40, .8f, 54, 1), .3f);
    EXPECT_EQ(bulgeAfter(40, .8f, 54, 6), 0);      // beside the goal
    EXPECT_EQ(bulgeAfter(40, .8f, 51, 1), 0);      // held before the line
    EXPECT_EQ(bulgeAfter(50, .1f, 54, 1), 0);      // rolls in slowly
    EXPECT_EQ(bulgeAfter(0, 53.5f, 53.5f, 1), 0);  // moved there for the next kick-off
}

}  // namespace
}  // namespace korvale
