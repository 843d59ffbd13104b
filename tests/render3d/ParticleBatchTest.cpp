/*
 * Draws a smoke batch into a small offscreen target and counts lit colour values to see whether
 * particles are visible. The test moves the clock itself: particles appear only as time passes,
 * reach the limit on their number, and fade after the batch is switched off.
 */
#include "render3d/ParticleBatch.h"
#include "render3d/PixmapTexture.h"
#include "runtime/gpu/Offscreen.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace korvale {
namespace {

TEST(ParticleBatch, LimitsTheCountAndFadesOut) {
    rt::gpu::Offscreen gpu;
    MatchCameraControl camera(16.f / 9);
    ParticleBatch smoke(*gpu.device, makeTexture(*gpu.device, Pixmap(4, 4, 0xFFFFFF, 1), 1), {.size = 4});
    const auto target = gpu.device->makeTexture({.width = 320, .height = 180, .target = true});
    double clock = 0;
    const auto brightness = [&] {
        gpu.device->setTarget(target);
        gpu.device->clear({.colour = {{0, 0, 0, 1}}, .depth = 1.f, .stencil = 0});
        smoke.draw(camera, clock, {});
        const auto pixels = gpu.device->read({0, 0, 320, 180});
        // The background's alpha is 1, so each of the 320 * 180 pixels contributes one value above
        // 100 even when black. Subtracting them makes an empty picture give 0.
        return std::count_if(pixels.begin(), pixels.end(), [](std::uint8_t share) { return share > 100; }) - 320 * 180;
    };
    EXPECT_EQ(brightness(), 0);
    smoke.setActive(true);
    EXPECT_EQ(brightness(), 0);  // while the match is paused
    for (int frame = 0; frame < 120; ++frame) {
        clock += 1.0 / 60;
        EXPECT_GT(brightness(), 0) << frame;
    }
    EXPECT_EQ(smoke.count(), ParticleBatch::maxParticles);
    smoke.setActive(false);
    clock += 0.5;
    EXPECT_GT(brightness(), 0);
    // Now 1.1 s after switching off, the last particles must be gone, while at 0.5 s some were
    // left.
    clock += 0.6;
    EXPECT_EQ(brightness(), 0);
}

}  // namespace
}  // namespace korvale
