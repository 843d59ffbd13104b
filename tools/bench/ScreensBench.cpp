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

// Screens that come by other ways, or need to be told of whom.
constexpr std::array<std::string_view, 7> leftOut{
    ModuleIds::LoginModule,           ModuleIds::RoleCreateModule,       ModuleIds::MainModule,
    ModuleIds::HomeUserInfoBarModule, ModuleIds::UserInfoOtherBarModule, ModuleIds::OtherPlayerInfoModule,
    ModuleIds::OtherUserInfoModule};

bool waits() {
    return rt::frames().hasExternalWork() && !SocketManager::instance().hasQueuedPackages();
}

// Lets the client's time pass as on a display with 60 frames a second, but for what is awaited outside.
template <class Frame>
void pass(rt::Nanos time, Frame frame) {
    using std::chrono::steady_clock;
    constexpr auto patience = 40s;  // longer than a load may take without an answer, so that a lost picture is reported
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

// As a window does, it waits until the frame is drawn: frames on their way would take memory.
void frame() {
    rt::application().step();
    if (rt::application().draw()) rt::gpu::Renderer::current().device().read({0, 0, 1, 1});
}

// Gives the longest piece of work in milliseconds.
double watch(rt::Nanos time) {
    double longest = 0;
    pass(time, [&] {
        const double before = threadMillis();
        frame();
        longest = std::max(longest, threadMillis() - before);
    });
    return longest;
}

// As from the main screen.
double open(std::string_view id) {
    ModuleManager::instance().backToMain();
    pass(2s, frame);
    ModuleManager::instance().switchTo(id);
    return watch(2s);
}

// Some time after the last touch.
void printRest(std::string_view id) {
    constexpr int seconds = 10;
    pass(20s, [] { rt::application().step(); });
    int drawn = 0;
    const double before = processorMillis();
    pass(std::chrono::seconds(seconds), [&] {
        rt::application().step();
        drawn += rt::application().draw();
    });
    rt::gpu::Renderer::current().device().read({0, 0, 1, 1});  // waits for software drawing
    fmt::print("  {:<26} {:>7.1f} ms {:>7.1f} pictures a second, resident {:>4.0f} MB\n", id,
               (processorMillis() - before) / seconds, double(drawn) / seconds, residentMegabytes());
    std::fflush(stdout);
}

// A stand-in server in a process of its own, so that the client is measured as players have it: alone.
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
    // Until the other end of the pipe is closed, whatever the bench comes to.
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

// A manager who has everything goes through all screens. Without one of their pictures the figures would be too low, so
// the bench fails then.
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

// What players tap inside the screens: journeys of the tests, drawn for a while after each step. Tells of those that
// hold up a frame.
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
                // With the first picture of all the driver makes its programs.
                if (longest > longFrame && !line.starts_with("login"))
                    fmt::print("  {:<11} {:<60} {:>7.1f} ms\n", journey, line, longest);
            } catch (const std::exception&) {
                break;  // what it waits for has gone while it was drawn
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
