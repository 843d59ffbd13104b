/*
 * Measures the 3D scene of a match step by step, and then the memory of a client that plays match
 * after match. In the first part each step feeds the next: the segment is read, decoded into one
 * frame, and the bones of that frame pose the players in the scene. Draw calls go to a Recorder,
 * whose list gives their number. The second part drives a Pilot with scripts and prints the
 * resident memory at fixed points.
 */
#include "data/match/GameLib.h"
#include "modules/match/MatchPlayManager.h"
#include "render3d/MatchScene.h"
#include "runtime/base/Log.h"
#include "runtime/gpu/Recorder.h"
#include "tests/modules/match/SampleMatch.h"
#include "tools/bench/Bench.h"
#include "tools/pilot/FreshStorage.h"
#include "tools/pilot/Pilot.h"

#include <chrono>
#include <optional>
#include <vector>

namespace korvale::bench {
namespace {

const Area scene("scene of a match", [] {
    const std::vector<std::uint8_t> file = SampleMatch::file({.frames = 450});
    GameLib lib;
    lib.setCalc3D(true);
    time("a segment of 450 frames is read", [&] { lib.initRawData(file); });
    FrameData frame;
    time("100 frames of 22 players, decoded and posed", [&] {
        lib.reset();
        // The comma keeps both calls in the loop body: a frame is read, then evaluated.
        for (int i = 0; i < 100; ++i) lib.readNextFrame(), lib.getFrameData(0.5f, frame);
    });

    std::vector<Bones> bones;
    // Uses the last frame that the decoding above left behind, so it must come after it.
    for (int slot = 0; slot < playerSlots; ++slot) bones.push_back(frame.bones(slot));
    rt::gpu::Recorder gpu;
    MatchCameraControl camera(16.f / 9);
    camera.followView();
    MatchScene::Frame seen;
    seen.camera = &camera;
    seen.bones = bones;
    std::optional<MatchScene> pitch;
    time("pitch, stadium and kits are made", [&] {
        pitch.emplace(gpu);
        pitch->draw(seen);
    });
    time("100 frames of the scene, our own part", [&] {
        // Without this the list would also hold the calls of earlier draws, and the average below,
        // taken over 100 frames, would be too high.
        gpu.drawn.clear();
        for (int i = 0; i < 100; ++i) pitch->draw(seen);
    });
    print("a frame of it", double(gpu.drawn.size()) / 100, "draw calls");
});

// The time and the memory that matches need: plays the same match repeatedly.
const Area matches("matches in a row", [] {
    rt::setLogEcho(rt::LogLevel::Error);
    const pilot::FreshStorage device;
    pilot::Pilot pilot({device.path, {}});
    const char* const leave =
        "click MatchControlBar/btnChange\nseconds 1\nclick MatchControlBar/btnJump\n"
        "gone MatchGame\nseconds 6\nshot after.png";
    pilot.run(
        "server for bench rich\nlogin bench\nseconds 6\nclick bottomMenuBar/btn3\nclick clubItem/club\n"
        "wait match1\nseconds 1\nshot before.png");
    print("resident before", residentMegabytes(), "MB");
    const auto start = std::chrono::steady_clock::now();
    pilot.run("click match1/btnFight\nwait TeamIntroReport");
    print("from the tap to the teams",
          std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count(), "ms");
    pilot.run("wait MatchHeadInfo\nseconds 12\nshot match.png");
    print("resident in the first match", residentMegabytes(), "MB");
    pilot.run(leave);
    pilot.run("click result/balance/btnCancel\ngone result\nseconds 6");
    print("after it", residentMegabytes(), "MB");
    const auto again = [&](int count) {
        for (int i = 0; i < count; ++i) {
            MatchPlayManager::instance().playBattle("1", [](const ResultSummary&) {});
            pilot.run("wait MatchControlBar\nseconds 3\nshot match.png");
            pilot.run(leave);
        }
    };
    // One match was played above, so 9 more make 10, and the 90 below bring the total to 100.
    again(9);
    print("after 10 matches", residentMegabytes(), "MB");
    again(90);
    print("after 100 matches", residentMegabytes(), "MB");
});

}  // namespace
}  // namespace korvale::bench
