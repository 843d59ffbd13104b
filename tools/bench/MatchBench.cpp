#include "render3d/MatchScene.h"
#include "runtime/gpu/Recorder.h"
#include "tests/modules/match/SampleMatch.h"
#include "tools/bench/Bench.h"

#include <cstring>
#include <vector>

namespace korvale::bench {
namespace {

const Area match("match", [] {
    const std::vector<std::uint8_t> file = SampleMatch::file({.frames = 450});
    GameLib lib;
    lib.setCalc3D(true);
    time("a segment of 450 frames is read", [&] { lib.initRawData(file); });
    std::vector<std::uint8_t> frame(frameData::size);
    time("100 frames of 22 players, decoded and posed", [&] {
        lib.reset();
        for (int i = 0; i < 100; ++i) lib.readNextFrame(), lib.getFrameData(0.5f, frame);
    });

    std::vector<FigureBones> bones(playerSlots);
    for (std::size_t slot = 0; slot < playerSlots; ++slot)
        for (std::size_t bone = 0; bone < boneCount; ++bone)
            std::memcpy(&bones[slot][bone * 3], &frame[frameData::bones + slot * frameData::bonesStep + bone * 64], 48);
    rt::gpu::Recorder gpu;
    MatchCameraControl camera(16.f / 9);
    camera.followView();
    std::optional<MatchScene> scene;
    time("pitch, stadium and kits are made",
         [&] { scene.emplace(gpu), scene->draw({.camera = &camera, .bones = bones}); });
    time("100 frames of the scene, our own part", [&] {
        gpu.drawn.clear();
        for (int i = 0; i < 100; ++i) scene->draw({.camera = &camera, .bones = bones});
    });
    print("a frame of it", double(gpu.drawn.size()) / 100, "draw calls");
});

}  // namespace
}  // namespace korvale::bench
