/*
 * Measures the processor time of frames with a full bag, at rest and while scrolling. A pilot
 * fills and opens the bag by script, and a renderer then draws the stage into a recorder.
 */
#include "runtime/base/Log.h"
#include "runtime/gpu/Recorder.h"
#include "tools/bench/Bench.h"
#include "tools/pilot/FreshStorage.h"
#include "tools/pilot/Pilot.h"

namespace korvale::bench {
namespace {

// Scrolls through a full bag.
const Area bag("bag", [] {
    rt::setLogEcho(rt::LogLevel::Warning);
    const pilot::FreshStorage device;
    pilot::Pilot pilot({device.path, {}});
    pilot.run(
        "server for emma rich\nserver quietly for emma give 3051145 500\nlogin emma\nopen BagModule\n"
        "click BagModule/tabBtns/tab1\nframes 30\nshot bag.png");

    rt::gpu::Recorder recorder;
    rt::gpu::Renderer renderer(recorder);
    const auto frame = [&] {
        // Emptied for each frame, so that the record does not grow with the number of runs.
        recorder.drawn.clear();
        pilot.run("frames 1");
        renderer.draw(rt::stage());
    };
    time("it rests: a frame, our own part", frame);
    pilot.run("press BagModule/manyHolder");
    float finger = 600;
    time("it is scrolled: a frame, our own part", [&] {
        // The finger moves up by 25 a frame and jumps back to 600 once it is above 100, which
        // keeps the list moving however often this runs.
        finger = finger < 100 ? 600 : finger - 25;
        rt::stage().pointerMove({800, finger});
        frame();
    });
});

}  // namespace
}  // namespace korvale::bench
