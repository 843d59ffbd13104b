#include "runtime/display/Picture.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Offscreen.h"
#include "runtime/gpu/Recorder.h"
#include "tools/bench/Bench.h"

#include <cmath>

namespace korvale::bench {
namespace {

using namespace rt;

struct Crowd {
    Stage stage{1280, 720};
    std::vector<std::shared_ptr<Picture>> pictures;
    float time = 0;

    Crowd() {
        std::vector<ImagePtr> images;
        for (int i = 0; i < 50; ++i) {
            images.push_back(std::make_shared<Image>(64, 64, Image::Format::Rgba, 2));
            images.back()->fill({8, 8, 48, 48}, 0xFF204060u * (i + 1) | 0xFF000000);
        }
        for (int i = 0; i < 5000; ++i) pictures.push_back(make<Picture>(images[i % images.size()]));
        for (const auto& picture : pictures) stage.add(picture);
    }
    void move() {
        time += 0.02f;
        for (std::size_t i = 0; i < pictures.size(); ++i)
            pictures[i]->setPosition(620 + 600 * std::sin(time + float(i)),
                                     340 + 330 * std::cos(1.3f * float(i) - time));
    }
};

const Area display("display list", [] {
    Crowd crowd;
    {
        gpu::Recorder recorder;
        gpu::Renderer renderer(recorder);
        time("5,000 moving pictures, our own part", [&] {
            recorder.drawn.clear();
            crowd.move();
            renderer.draw(crowd.stage);
        });
        print("5,000 moving pictures", renderer.figures().draws, "draw calls");
    }
    gpu::Offscreen gpu;
    time("5,000 moving pictures, with software drawing", [&] {
        crowd.move();
        gpu.renderer.draw(crowd.stage);
        gpu.context.present();
    });
    time("an unchanged screen", [&] { gpu.renderer.draw(crowd.stage); });
});

}  // namespace
}  // namespace korvale::bench
