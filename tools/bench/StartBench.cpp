/*
 * Brings up the client five times in one process, without a window and with the same fresh storage
 * folder, and prints the median elapsed and processor time. Each round builds its own clock and
 * application, then steps and draws until the notifier reports a module.
 */
#include "runtime/base/Log.h"
#include "runtime/system/Application.h"
#include "startup/StartClient.h"
#include "tools/bench/Bench.h"
#include "tools/pilot/FreshStorage.h"
#include "ui/module/ModuleNotifier.h"

#include <algorithm>
#include <fstream>
#include <thread>
#include <vector>

namespace korvale::bench {
namespace {

// Measures the time from the start of the program to the first frame with the log-in screen.
const Area start("start", [] {
    rt::setLogEcho(rt::LogLevel::Warning);
    const pilot::FreshStorage device;
    const std::string servers = device.path / "servers.xml";
    std::ofstream(servers) << "<r><items><z zoneId='1' zoneName='一区'/></items></r>";
    std::vector<double> runs, works;
    while (runs.size() < 5) {
        const double before = processorMillis();
        rt::SystemClock clock;
        auto options = clientApplication();
        options.window = false;
        options.storage = device.path;
        rt::Application application(options, clock);
        const auto client = startClient({.serverList = servers});
        rt::Scope scope;
        bool shown = false;
        ModuleNotifier::e().onShowModule.connect(scope, [&](auto&) { shown = true; });
        while (!shown) {
            application.step();
            application.draw();
            // Sleeping lengthens the elapsed time a little but adds hardly any processor time.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // The module may have appeared after the last drawing, so one more frame is drawn before
        // the clocks are read.
        application.draw();
        runs.push_back(double(clock.now().count()) / 1e6);
        works.push_back(processorMillis() - before);
    }
    // Both lists are sorted separately, so the two medians, each at index 2, may stem from
    // different rounds.
    std::ranges::sort(runs);
    std::ranges::sort(works);
    print("to the login screen", runs[runs.size() / 2], "ms");
    print("processor time of that", works[works.size() / 2], "ms");
});

}  // namespace
}  // namespace korvale::bench
