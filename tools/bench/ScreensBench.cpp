#include "data/tables/GameConfigManager.h"
#include "protocol/SocketManager.h"
#include "runtime/base/Log.h"
#include "runtime/base/SourceFolder.h"
#include "tools/bench/Bench.h"
#include "tools/pilot/FreshStorage.h"
#include "tools/pilot/Pilot.h"
#include "ui/module/ModuleManager.h"

#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>

namespace korvale::bench {
namespace {
namespace fs = std::filesystem;
using namespace std::chrono_literals;

// Screens that other screens open, or that need data.
constexpr std::array<std::string_view, 7> leftOut{
    ModuleIds::LoginModule,           ModuleIds::RoleCreateModule,       ModuleIds::MainModule,
    ModuleIds::HomeUserInfoBarModule, ModuleIds::UserInfoOtherBarModule, ModuleIds::OtherPlayerInfoModule,
    ModuleIds::OtherUserInfoModule};

bool waits() {
    return rt::frames().hasExternalWork() && !SocketManager::instance().hasQueuedPackages();
}

// Advances the client's clock like a 60 Hz display, but waits for pending loads and answers.
template <class Frame>
void pass(rt::Nanos time, Frame frame) {
    using std::chrono::steady_clock;
    constexpr auto patience = 40s;  // longer than the timeout of a load, so that a missing image is reported
    auto& clock = dynamic_cast<rt::ManualClock&>(rt::frames().clock());
    auto waitsSince = steady_clock::now();
    for (const rt::Nanos end = clock.now() + time; clock.now() < end;) {
        if (waits() && steady_clock::now() - waitsSince < patience) {
            std::this_thread::sleep_for(100us);
        } else {
            if (waits()) rt::frames().giveUpExternalWork();
            clock.advance(rt::Nanos(1s) / 60);
            waitsSince = steady_clock::now();
        }
        frame();
    }
}

// Waits until the frame is drawn, as a window does: queued frames would use memory.
void frame() {
    rt::application().step();
    if (rt::application().draw()) rt::gpu::Renderer::current().device().read({0, 0, 1, 1});
}

// Returns the longest frame in milliseconds.
double watch(rt::Nanos time) {
    double longest = 0;
    pass(time, [&] {
        const double before = threadMillis();
        frame();
        longest = std::max(longest, threadMillis() - before);
    });
    return longest;
}

// Opens a module from the main screen.
double open(std::string_view id) {
    ModuleManager::instance().backToMain();
    pass(2s, frame);
    ModuleManager::instance().switchTo(id);
    return watch(2s);
}

// Prints the load of a screen that hasn't been touched for some time.
void printRest(std::string_view id) {
    constexpr int seconds = 10;
    pass(20s, [] { rt::application().step(); });
    int drawn = 0;
    const double before = processorMillis();
    pass(std::chrono::seconds(seconds), [&] {
        rt::application().step();
        drawn += rt::application().draw();
    });
    rt::gpu::Renderer::current().device().read({0, 0, 1, 1});  // waits for the software renderer
    fmt::print("  {:<26} {:>7.1f} ms {:>7.1f} pictures a second, resident {:>4.0f} MB\n", id,
               (processorMillis() - before) / seconds, double(drawn) / seconds, residentMegabytes());
    std::fflush(stdout);
}

// A server in a process of its own, so that only the client is measured.
class ServerBeside {
public:
    explicit ServerBeside(const std::string& order) {
        std::array<int, 2> port{}, end{};
        if (pipe(port.data()) != 0 || pipe(end.data()) != 0 || (process_ = fork()) < 0)
            throw std::runtime_error("no process for the server");
        close(port[process_ ? 1 : 0]);
        close(end[process_ ? 0 : 1]);
        if (process_ == 0) serve(order, port[1], end[0]);
        if (read(port[0], &httpPort, sizeof httpPort) != sizeof httpPort) httpPort = 0;
        close(port[0]);
        end_ = end[1];
    }
    ~ServerBeside() {
        close(end_);
        waitpid(process_, nullptr, 0);
    }
    ServerBeside(const ServerBeside&) = delete;
    ServerBeside& operator=(const ServerBeside&) = delete;

    int httpPort = 0;

private:
    // Runs until the other end of the pipe is closed, even if the benchmark crashes.
    [[noreturn]] static void serve(const std::string& order, int port, int end) {
        {
            server::Server server;
            server.order(order);
            const int http = server.httpPort();
            char nothing = 0;
            if (write(port, &http, sizeof http) == sizeof http && read(end, &nothing, 1) < 0) std::perror("server");
        }
        _exit(EXIT_SUCCESS);
    }

    pid_t process_ = -1;
    int end_ = -1;
};

// Opens all screens with an account that owns everything. Fails if an image is missing, because the results would be
// too low.
template <class Visit>
void tour(Visit visit) {
    rt::setLogEcho(rt::LogLevel::Warning);
    const auto missing = std::make_shared<std::string>();
    rt::addLogSink([missing](rt::LogLevel, std::string_view line) {
        if (line.find("加载失败") != line.npos) missing->append("\n").append(line);
    });
    const pilot::FreshStorage device;
    const ServerBeside server("for emma rich");
    pilot::Pilot pilot({.storage = device.path, .shots = {}, .serverPort = server.httpPort});
    pilot.run("login emma");
    visit(ModuleIds::MainModule);
    for (const ModuleConfigInfo& module : GameConfigManager::instance().modules())
        if (std::ranges::find(leftOut, module.id) == leftOut.end()) visit(module.id);
    if (!missing->empty()) throw std::runtime_error("pictures are missing:" + *missing);
}

const Area opening("opening screens", [] {
    tour([](std::string_view id) {
        const double cold = open(id), warm = open(id);
        fmt::print("  {:<26} {:>7.1f} ms, again {:>7.1f} ms, resident {:>4.0f} MB\n", id, cold, warm,
                   residentMegabytes());
        std::fflush(stdout);
    });
    print("of the resident memory, files of the software driver", driverMegabytes(), "MB");
});

// Runs the journeys of the tests and draws after each step. Reports steps that delay a frame.
const Area steps("steps in screens", [] {
    constexpr double longFrame = 12;
    rt::setLogEcho(rt::LogLevel::Error);
    for (const char* journey : {"career", "lineup", "development", "bag", "store", "scouts"}) {
        const pilot::FreshStorage device;
        pilot::Pilot pilot({device.path, {}});
        std::ifstream script(fs::path(rt::sourceFolder()) / "tests/journeys" / (std::string(journey) + ".txt"));
        for (std::string line; std::getline(script, line);) try {
                if (line.starts_with("shot")) continue;
                pilot.run(line);
                const double longest = rt::Application::exists() ? watch(500ms) : 0;
                // The first frame of all makes the driver compile its programs.
                if (longest > longFrame && !line.starts_with("login"))
                    fmt::print("  {:<11} {:<60} {:>7.1f} ms\n", journey, line, longest);
            } catch (const std::exception&) {
                break;  // the expected object disappeared while the frames were drawn
            }
    }
});

const Area rest("screens at rest", [] {
    tour([](std::string_view id) {
        open(id);
        printRest(id);
    });
});

}  // namespace
}  // namespace korvale::bench
