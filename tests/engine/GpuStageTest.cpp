#include "engine/GpuStage.h"
#include "runtime/Machine.h"
#include "runtime/gpu/Offscreen.h"
#include "tarnBones/Quad.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(GpuStage, LivesWithTheFramesWhetherAnybodyDrawsOrNot) {
    Machine machine;
    rt::gpu::Offscreen gpu;
    GpuStage stage(machine.stage);
    tarn::Quad& quad = stage.tree().stage.make<tarn::Quad>(10, 10, 0xFF0000);
    machine.frames.motion.connect(machine.scope, [&](double) { quad.setX(quad.x() + 1); });
    machine.run(rt::Seconds(1));
    EXPECT_EQ(quad.screen().x, quad.x()) << "who is moved in a frame is there in the same one";
    const auto red = [&](float x) {
        return gpu.renderer.frame(machine.stage)->pixels()[(5 * 1280 + std::size_t(x)) * 4];
    };
    EXPECT_EQ(red(quad.x() + 5), 255);

    stage.stopFrameUpdate();
    const float old = quad.screen().x;
    machine.run(rt::Seconds(1));
    EXPECT_EQ(quad.screen().x, old);
    stage.startFrameUpdate();
    machine.run(rt::Seconds(0.1));
    EXPECT_EQ(quad.screen().x, quad.x());
}

}  // namespace
}  // namespace korvale
