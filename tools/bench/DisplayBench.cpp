/*
 * Times the drawing of pictures and text at three depths: into a Recorder, which leaves only the
 * renderer's own work, through an offscreen GPU device, and for pictures that are each new to the
 * renderer. Pictures fills a stage with moving images, and MainScreen replays the images that
 * mainPictures() collected. Each timed step first changes the scene or requests a redraw, then
 * draws. With the offscreen device it also reads one pixel back, so that the time covers the
 * finished drawing.
 */
#include "runtime/display/Painter.h"
#include "runtime/display/Picture.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Offscreen.h"
#include "runtime/gpu/Recorder.h"
#include "runtime/text/TextField.h"
#include "tools/bench/Bench.h"
#include "tools/bench/Crowd.h"
#include "tools/bench/MainPictures.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale::bench {
namespace {

using namespace rt;

struct Pictures {
    Stage stage{1280, 720};
    std::vector<std::shared_ptr<Picture>> all;
    float time = 0;

    explicit Pictures(int count) {
        std::vector<ImagePtr> images;
        for (int i = 0; i < crowd::images; ++i) {
            images.push_back(std::make_shared<Image>(crowd::imageSide, crowd::imageSide));
            // The unsigned product wraps around, and the OR sets the top byte back to FF. For i =
            // 1 the product is FE4080C0 after wrapping, and the fill becomes FF4080C0.
            images.back()->fill({4, 4, 24, 24}, 0xFF204060u * (i + 1) | 0xFF000000);
        }
        // The pictures are kept in a list of their own as well, because move() walks through them
        // by index.
        for (int i = 0; i < count; ++i) stage.add(all.emplace_back(make<Picture>(images[crowd::image(i, count)])));
    }
    void move() {
        time += 0.02f;
        for (std::size_t i = 0; i < all.size(); ++i) {
            const auto [x, y] = crowd::place(int(i), time);
            all[i]->setPosition(x, y);
        }
    }
};

struct MainScreen final : DisplayObject {
    std::vector<Shown> shown = mainPictures();
    float time = 0;

    Rect localBounds() const override { return {0, 0, 1280, 720}; }
    void paint(Painter& painter) override {
        const auto look = painter.look;
        for (const Shown& picture : shown) {
            // Each picture starts from the matrix saved on entry, not from the one the previous
            // picture left in the painter. Otherwise the transformations would add up.
            painter.look.matrix = look.matrix * swayed(picture, time);
            painter.look.colour.factor = picture.factor;
            painter.picture(picture.image, {0, 0, picture.image.pixels.width, picture.image.pixels.height});
        }
        // Gives the painter back as it came, so that later objects aren't drawn with the last
        // picture's matrix and factor.
        painter.look = look;
    }
};

// Opens and closes screens with a large image each, until the texture atlas exceeds its memory budget.
const Area pages("pages of pictures", [] {
    gpu::Offscreen gpu;
    std::vector<ImagePtr> images;
    for (int i = 0; i < 80; ++i) {
        images.push_back(std::make_shared<Image>(700, 500));
        images.back()->fill({4, 4, 692, 492}, 0xFF204060u);
    }
    Stage stage(1280, 720);
    std::vector<double> frames;
    for (const ImagePtr& image : images) {
        // Only one picture is on the stage at a time, but the list keeps all 80 images alive, so
        // none is freed between frames.
        stage.removeAll();
        stage.add(make<Picture>(image));
        const double start = processorMillis();
        gpu.renderer.draw(stage);
        gpu.device->read({0, 0, 1, 1});
        frames.push_back(processorMillis() - start);
    }
    frames.erase(frames.begin());  // the first one compiles the GPU programs
    print("the longest frame with a new picture", std::ranges::max(frames), "ms");
});

const Area display("display list", [] {
    // Creating this object runs mainPictures(), so the collecting is over before the first timing
    // starts.
    const auto mainScreen = make<MainScreen>();
    gpu::Offscreen gpu;
    const auto draw = [&](Stage& stage) {
        gpu.renderer.draw(stage);
        gpu.device->read({0, 0, 1, 1});  // waits for the GPU
    };
    for (const int count : crowd::sizes) {
        Pictures pictures(count);
        gpu::Recorder recorder;
        gpu::Renderer renderer(recorder);
        time(fmt::format("{} moving pictures, our own part", count), [&] {
            // The recorded commands of the last frame are dropped first, so that the list doesn't
            // grow with the number of repetitions.
            recorder.drawn.clear();
            pictures.move();
            renderer.draw(pictures.stage);
        });
    }
    for (const int count : crowd::sizes) {
        Pictures pictures(count);
        timeDrawing(fmt::format("{} moving pictures, with software drawing", count), [&] {
            pictures.move();
            draw(pictures.stage);
        });
        time("the same unchanged", [&] {
            // Nothing has moved since the last frame, so the redraw must be asked for.
            pictures.stage.requestDraw();
            draw(pictures.stage);
        });
    }
    {
        Stage stage(1280, 720);
        stage.add(mainScreen);
        timeDrawing("the main screen's pictures, with software drawing", [&] {
            mainScreen->time += 0.02f;
            // The time is a plain field, so changing it tells the stage nothing.
            stage.requestDraw();
            draw(stage);
        });
    }
    Stage stage(1280, 720);
    TextField& field = stage.add(make<TextField>(TextStyle{.size = crowd::letterSize}));
    int frame = 0;
    timeDrawing("1680 new letters, with software drawing", [&] {
        field.setText(crowd::text(++frame));
        draw(stage);
    });
});

}  // namespace
}  // namespace korvale::bench
