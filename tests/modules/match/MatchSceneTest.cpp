/*
 * Draws the same frame before and after the loss of the graphics device and expects identical
 * pixels, which requires the scene to bring back whatever it keeps on the GPU.
 */
#include "data/match/Motion.h"
#include "render3d/MatchScene.h"
#include "runtime/gpu/Offscreen.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <ranges>
#include <vector>

namespace korvale {
namespace {

TEST(MatchScene, LooksTheSameAfterTheGpuWasLost) {
    rt::gpu::Offscreen gpu;
    MatchScene scene(*gpu.device);
    MatchCameraControl camera(16.f / 9);
    camera.followView();
    // Three seconds of updates come before the first picture; afterwards the camera isn't touched,
    // so both pictures share one view.
    for (int i = 0; i < 90; ++i) camera.update(1.0 / 30, nullptr);
    std::vector<Bones> bones;
    for (int i = 0; i < 22; ++i)
        bones.push_back(placeBones(runPose(0.1f * float(i), 5, 0), {float(i - 11), float(i % 5 - 2), 0}));
    const auto picture = [&] {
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
    // Pixels have four bytes, red first. Requiring grass on more than half of them makes sure that
    // two empty pictures can't pass as equal.
    const auto grass = std::ranges::count_if(std::views::iota(0, 320 * 180), [&](int i) {
        return before[std::size_t(i) * 4 + 1] > 90 && before[std::size_t(i) * 4] < 90;
    });
    EXPECT_GT(grass, 320 * 180 / 2);
    gpu.device->lose();
    gpu.device->renew();
    EXPECT_EQ(picture(), before);
}

}  // namespace
}  // namespace korvale
