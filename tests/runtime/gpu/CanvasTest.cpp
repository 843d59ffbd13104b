/*
 * Checks through offscreen rendering that a canvas runs its callback when its picture is needed
 * and not more often, and that snapshots don't disturb the screen. The callback's counter tells a
 * redraw from a reused picture; the pixels tell what was shown.
 */
#include "runtime/TestRuntime.h"
#include "runtime/display/Picture.h"
#include "runtime/display/Shape.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Canvas.h"
#include "runtime/gpu/Offscreen.h"

#include <gtest/gtest.h>

#include <array>

namespace rt::gpu {
namespace {

TEST(Canvas, RedrawsOnDemandAndAfterTheGpuWasLost) {
    TestRuntime machine;
    Offscreen gpu;
    std::array<float, 4> colour{1, 0, 0, 1};
    int drawn = 0;
    Canvas canvas({.width = 64, .height = 48, .samples = 4}, [&](Device& device) {
        ++drawn;
        device.clear({.colour = colour});
    });
    const auto picture = make<Picture>(canvas.image());
    picture->setPosition(100, 50);
    machine.stage.add(picture);
    // Pixel (120, 60) is inside the picture, 20 right of and 10 below its corner at (100, 50).
    const auto shown = [&] {
        const ImagePtr frame = gpu.renderer.frame(machine.stage);
        const auto pixel = frame->pixels().subspan((std::size_t(60) * frame->pixelWidth() + 120) * 4, 3);
        return std::array<int, 3>{pixel[0], pixel[1], pixel[2]};
    };
    EXPECT_EQ(shown(), (std::array{255, 0, 0}));
    EXPECT_EQ(shown(), (std::array{255, 0, 0}));
    machine.run(rt::Seconds(2));  // the multisampled target is released, the picture stays
    EXPECT_EQ(shown(), (std::array{255, 0, 0}));
    EXPECT_EQ(drawn, 1);

    // The callback reads this variable by reference, so the new colour appears once redraw() makes
    // it run again.
    colour = {0, 1, 0, 1};
    canvas.redraw();
    EXPECT_EQ(shown(), (std::array{0, 255, 0}));

    gpu.device->lose();
    gpu.device->restore();
    EXPECT_EQ(shown(), (std::array{0, 255, 0}));
    // The first frame, redraw() and the restored GPU each cost one run.
    EXPECT_EQ(drawn, 3);
}

TEST(Renderer, SnapshotsWorkWhileTheScreenWaitsForImages) {
    TestRuntime machine;
    Offscreen gpu;
    Stage stage{200, 100};
    stage.add(make<Picture>(Image::decodeLazily(Image(800, 400).encodePng())));
    gpu.device->clear({.colour = {{0, 0, 0, 1}}});
    EXPECT_FALSE(gpu.renderer.draw(stage));
    const auto shape = make<Shape>();
    shape->rect({0, 0, 20, 10}, Colour{0x00FF00});
    const auto image = gpu.renderer.snapshot(*shape, 2);
    EXPECT_EQ(image->pixels()[1], 255);
    // Three bytes before the end is the green of the last pixel.
    EXPECT_EQ(image->pixels()[image->pixels().size() - 3], 255);
    EXPECT_EQ(gpu.device->read({0, 0, 1, 1})[1], 0) << "the screen stays unchanged";
}

}  // namespace
}  // namespace rt::gpu
