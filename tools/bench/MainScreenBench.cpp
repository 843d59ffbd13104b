#include "runtime/base/Log.h"
#include "runtime/gpu/Recorder.h"
#include "tools/bench/Bench.h"
#include "tools/pilot/FreshStorage.h"
#include "tools/pilot/Pilot.h"

#include <malloc.h>

#include <cmath>

namespace korvale::bench {
namespace {

void moveAll(rt::Container& container, float by) {
    for (const auto& child : container.children()) {
        child->setX(child->x() + by);
        if (auto* inner = dynamic_cast<rt::Container*>(child.get())) moveAll(*inner, by / 2);
    }
}

// The main screen after the log-in.
const Area mainScreen("main screen", [] {
    rt::setLogEcho(rt::LogLevel::Warning);
    const pilot::FreshStorage device;
    pilot::Pilot pilot({device.path, {}});
    pilot.run(
        "server newbie 120\nclick GameNoticePanel/closeBtn\ntype mcLogin/txtAccount emma\n"
        "type mcLogin/txtPassWord secret\nclick mcLogin/btnLogin\ngone loginReg\nclick btnLogin\nwait LoadPanel\n"
        "gone LoadPanel\nwait MainModule");
    // Draws while images load, as a window does.
    for (int i = 0; i < 20; ++i) {
        pilot.run("seconds 0.5");
        rt::stage().requestDraw();
        rt::application().draw();
    }
    malloc_trim(0);  // the client does this itself when it is idle, but here that time passed before the first frame
    print("resident memory, the server's included", residentMegabytes(), "MB");

    const double before = threadMillis();
    pilot.run("seconds 10");
    print("processor time of an idle second", (threadMillis() - before) / 10, "ms");

    rt::gpu::Recorder recorder;
    rt::gpu::Renderer renderer(recorder);
    float moved = 0;
    time("everything moves: a frame, our own part", [&] {
        recorder.drawn.clear();
        moveAll(rt::stage(), std::sin(moved += 0.1f));
        rt::application().step();
        renderer.draw(rt::stage());
    });
    print("that frame", renderer.figures().draws, "draw calls");
});

}  // namespace
}  // namespace korvale::bench
