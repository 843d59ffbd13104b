/*
 * Draws quads through a GpuStage and compares their state, or the pixels of an offscreen frame,
 * with the expected picture. The tests cover when the tree is updated, the order of its layers and
 * its independence from the container that holds it.
 */
#include "engine/GpuStage.h"
#include "engine/LogManager.h"
#include "runtime/TestRuntime.h"
#include "runtime/gpu/Offscreen.h"
#include "tarnBones/Quad.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(GpuStage, UpdatesInEveryFrameEvenIfNothingIsDrawn) {
    TestRuntime machine;
    rt::gpu::Offscreen gpu;
    GpuStage stage(machine.stage);
    tarn::Quad& quad = stage.tree().stage.make<tarn::Quad>(10, 10, 0xFF0000);
    // The quad moves 1 per display frame. Its screen position equals x only if the stage updates
    // after this handler within the same frame.
    machine.frames.displayFrame.connect(machine.scope, [&](double) { quad.setX(quad.x() + 1); });
    machine.run(rt::Seconds(1));
    EXPECT_EQ(quad.screen().x, quad.x()) << "moved within the same frame";
    const auto red = [&](float x) {
        // Four bytes per pixel in rows of 1280 pixels; the first byte of each pixel is red.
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

TEST(GpuStage, LaterLayersCoverEarlierOnes) {
    TestRuntime machine;
    LogManager log;
    rt::gpu::Offscreen gpu;
    GpuStage stage(machine.stage);
    stage.init3d({"back", "front"});
    const auto layer = [&](const char* name) {
        return static_cast<tarn::DisplayObjectContainer*>(stage.tree().stage.getChildByName(name));
    };
    // The front layer is filled first, so the order of creation alone would leave green on top.
    layer("front")->make<tarn::Quad>(10, 10, 0xFF0000);
    layer("back")->make<tarn::Quad>(10, 10, 0x00FF00);
    machine.run(rt::Seconds(0.1));
    EXPECT_EQ(gpu.renderer.frame(machine.stage)->pixels()[0], 255);
}

TEST(GpuStage, FillsTheWindowAtFullResolution) {
    TestRuntime machine;
    rt::gpu::Offscreen gpu;
    const auto layer = rt::make<rt::Container>();
    machine.stage.add(layer);
    GpuStage stage(*layer);
    tarn::Quad& quad = stage.tree().stage.make<tarn::Quad>(1, 1, 0xFF0000);

    machine.stage.resize(1920, 864);
    // The container is scaled and moved, yet the quad and the pointer must keep plain window
    // pixels: a quad at 1918, 862 colours exactly that pixel.
    layer->setScale(1.2f);
    layer->setPosition(192, 0);
    quad.setPosition(1918, 862);
    machine.run(rt::Seconds(0.1));
    machine.stage.pointerMove({1918.5f, 862.5f});
    const rt::ImagePtr picture = gpu.renderer.frame(machine.stage);
    const auto red = [&](std::size_t x, std::size_t y) { return picture->pixels()[(y * 1920 + x) * 4]; };
    EXPECT_EQ(red(1918, 862), 255);
    EXPECT_EQ(red(1917, 862), 0);
    EXPECT_EQ(red(1918, 863), 0);
    EXPECT_EQ(stage.tree().stage.pointer, (rt::Point{1918.5f, 862.5f}));
}

}  // namespace
}  // namespace korvale
