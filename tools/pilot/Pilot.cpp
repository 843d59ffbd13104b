#include "tools/pilot/Pilot.h"

#include "protocol/SocketManager.h"
#include "runtime/gpu/Renderer.h"
#include "server/world/Game.h"
#include "tools/pilot/Tree.h"
#include "tools/pilot/gallery/Gallery.h"

#include <SDL.h>
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace korvale::pilot {

using namespace std::chrono_literals;
using std::chrono::steady_clock;

namespace {

constexpr rt::Nanos frameTime = rt::Nanos(1s) / 30;
constexpr int settling = 10;  // frames in which a click comes to its request

// A fixed day, so that a journey sees the same today and tomorrow.
constexpr std::chrono::sys_time<rt::Millis> startTime = std::chrono::sys_days(2024y / 5 / 1) + 12h;

[[noreturn]] void fail(const std::string& why) {
    throw std::runtime_error(why);
}

// Whether any other thread (the stand-in server, who loads or unpacks) works, or would if the machine let it.
bool otherThreadsBusy() {
    const std::string own = std::to_string(gettid());
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
        std::string line;
        std::getline(std::ifstream(thread.path() / "stat"), line);
        const auto state = line.rfind(')') + 2;  // behind the number and the name
        if (thread.path().filename() != own && state < line.size() && line[state] != 'S') return true;
    }
    return false;
}

// Returns when no other thread works. Work may pass to a thread already looked at, hence several looks.
void waitForOthers() {
    constexpr int looks = 3;
    for (int idle = 0; idle < looks; ++idle)
        if (otherThreadsBusy()) {
            idle = -1;
            std::this_thread::sleep_for(100us);
        }
}

}  // namespace

std::span<const Pilot::Command> Pilot::commands() {
    static constexpr Command all[] = {
        {"login", "NAME", "starts the client and goes to the main screen, past what greets the player there",
         &Pilot::login, false},
        {"open", "MODULE [NUMBER]", "as from the main screen, to which it returns; told this number", &Pilot::open},
        {"click", "PATH", "as soon as buttons take it", &Pilot::click},
        {"doubleclick", "PATH", "", &Pilot::doubleClick},
        {"press", "PATH", "and hold", &Pilot::press},
        {"release", "[PATH]", "there, or where the pointer is", &Pilot::release},
        {"drag", "PATH DX DY", "slowly, and let go at rest", &Pilot::drag},
        {"fling", "PATH DX DY", "and let go in motion", &Pilot::fling},
        {"carry", "PATH PATH", "from one to the other", &Pilot::carry},
        {"type", "PATH TEXT", "in place of what stands in the field", &Pilot::type},
        {"key", "NAME", "Return, Escape, Backspace, Left, A and so on; AC Back is the back key", &Pilot::key},
        {"followguide", "[N]", "taps N times where the guide wants it", &Pilot::followGuide},
        {"monkey", "N [PATH] [SEED]", "hasty taps, half of them on buttons, in PATH only; each SEED has its own",
         &Pilot::monkey},
        {"wait", "PATH", "until it is seen", &Pilot::wait},
        {"gone", "PATH", "waits until nothing of this path is seen", &Pilot::gone},
        {"rests", "[N]", "fails when anything that is seen changes in so many frames", &Pilot::rests},
        {"expect", "PATH [TEXT]", "waits until it is seen and shows this text", &Pilot::expect},
        {"frames", "N", "lets so many frames pass", &Pilot::frames},
        {"seconds", "N", "lets so much time pass, whatever is awaited", &Pilot::seconds},
        {"checkredraw", "N",
         "draws so many frames as a window does, and fails when the last one isn't as it would be all anew",
         &Pilot::checkRedraw},
        {"suspend", "SECONDS", "leaves the client, which stands still, and comes back when the GPU has been lost",
         &Pilot::suspend},
        {"tree", "[PATH] [DEPTH]", "prints what stands there, so many levels deep", &Pilot::tree},
        {"shot", "FILE.png", "when the pictures on their way have come", &Pilot::shot},
        {"skin", "CLASS", "shows a skin in place of the game", &Pilot::skin, false},
        {"gallery", "[PAGE]", "shows widgets in place of the game", &Pilot::gallery, false},
        {"size", "WIDTH HEIGHT", "starts the client on such a screen", &Pilot::size, false},
        {"restart", "", "starts the client again, with its files", &Pilot::restart, false},
        {"ended", "", "waits until the client has ended", &Pilot::ended, false},
        {"clock", "TIME", "of device and server: 2024-05-01T20:30:00 (UTC), or +SECONDS", &Pilot::clock, false},
        {"server", "ORDER", "to the stand-in server; see korvale-server --help", &Pilot::order, false},
        {"other", "COMMAND", "to another player's client, which plays beside this one on the same server",
         &Pilot::other, false},
    };
    return all;
}

Pilot::Pilot(Options options)
    : options_(std::move(options)),
      device_(clientApplication()),
      clock_(startTime),
      serverMillis_(clock_.wallMillis()) {
    device_.window = false;
    device_.storage = options_.storage;
}

Pilot::~Pilot() {
    stop();
}

void Pilot::run(const ScriptLine& line) {
    const auto command = std::ranges::find(commands(), line.command, &Command::name);
    if (command == commands().end()) fail("no such command");
    Arguments words(std::string_view(line.text).substr(line.command.size()));
    if (command->needsClient && exitCode_) fail("the client has ended");
    if (command->needsClient && !application_) start();
    (this->*command->run)(words);
    if (!words.empty()) fail("more was said than it takes: " + words.rest());
    if (const std::string fault = faults_.take(); !fault.empty()) fail("the client reports: " + fault);
}

void Pilot::run(std::string_view script) {
    std::istringstream lines{std::string(script)};
    for (const ScriptLine& line : readScript(lines)) run(line);
}

// The client.

void Pilot::start() {
    stop();
    exitCode_.reset();
    application_ = std::make_unique<rt::Application>(device_, clock_);
    std::string http;
    if (client_.skin.empty()) {
        http = fmt::format("http://127.0.0.1:{}", options_.serverPort ? options_.serverPort : server().httpPort());
        client_.serverList = http + "/resource/serverlist/servers.xml";
        client_.legalLine = http + "/legal";
    }
    running_ = gallery_.empty() ? startClient(client_) : showGallery(gallery_, http);
    stepFrame();
}

void Pilot::stop() {
    running_.reset();
    application_.reset();
}

void Pilot::skin(Arguments& words) {
    client_.skin = words.next("CLASS");
    start();
}

void Pilot::gallery(Arguments& words) {
    gallery_ = words.empty() ? "widgets" : words.next("PAGE");
    start();
}

void Pilot::size(Arguments& words) {
    device_.width = int(words.number("WIDTH"));
    device_.height = int(words.number("HEIGHT"));
    start();
}

void Pilot::restart(Arguments&) {
    start();
}

void Pilot::ended(Arguments&) {
    await([this] {
        if (!exitCode_) fail("the client runs on");
    });
}

// Time.

void Pilot::waitForOutside() {
    // An answer that is here already is taken in the next frame.
    const auto awaits = [] {
        return rt::frames().hasExternalWork() &&
               !(SocketManager::exists() && SocketManager::instance().hasQueuedPackages());
    };
    // Between an answer and the next question everybody rests for a moment.
    const auto nothingComes = [&] {
        waitForServer();
        for (int looks = 0; looks < 50; ++looks) {
            if (!awaits() || otherThreadsBusy()) return false;
            application_->step();
            std::this_thread::sleep_for(1ms);
        }
        return true;
    };
    auto begun = steady_clock::now();
    while (awaits()) {
        application_->step();
        std::this_thread::sleep_for(100us);
        if (steady_clock::now() - begun < options_.patience) continue;
        if (nothingComes()) rt::frames().giveUpExternalWork();
        begun = steady_clock::now();
    }
}

void Pilot::stepFrame() {
    if (!application_) fail("the client has ended");
    clock_.advance(frameTime);
    keepServerInStep();
    application_->step();
    if (const auto code = application_->exitCode()) {
        if (code == rt::Application::restartCode) return start();
        exitCode_ = code;
        stop();
    }
}

void Pilot::stepFrames(int frames) {
    for (int i = 0; i < frames; ++i) {
        if (application_) waitForOutside();
        stepFrame();
    }
}

void Pilot::await(const std::function<void()>& done) {
    const rt::Nanos end = clock_.now() + 60s;
    const auto realEnd = steady_clock::now() + options_.patience;
    for (;;) {
        try {
            return done();
        } catch (const std::runtime_error&) {
            const bool late = clock_.now() > end;
            if (!application_ || (late && steady_clock::now() > realEnd)) throw;
            if (late) std::this_thread::sleep_for(1ms);  // only the world outside can still change it
        }
        stepFrames(1);
    }
}

void Pilot::frames(Arguments& words) {
    stepFrames(int(words.number("N")));
}

void Pilot::seconds(Arguments& words) {
    const rt::Nanos end = clock_.now() + std::chrono::duration_cast<rt::Nanos>(rt::Seconds(words.number("N")));
    while (clock_.now() < end) stepFrame();
}

void Pilot::suspend(Arguments& words) {
    const auto happens = [](SDL_EventType type) {
        SDL_Event event{};
        event.type = type;
        SDL_PushEvent(&event);
    };
    happens(SDL_APP_WILLENTERBACKGROUND);
    stepFrame();
    clock_.advance(std::chrono::duration_cast<rt::Nanos>(rt::Seconds(words.number("SECONDS"))));
    happens(SDL_RENDER_DEVICE_RESET);
    happens(SDL_APP_DIDENTERFOREGROUND);
    stepFrame();
}

// What is seen.

void Pilot::wait(Arguments& words) {
    const std::string path = words.next("PATH");
    await([&] { firstVisible(path); });
}

void Pilot::gone(Arguments& words) {
    const std::string path = words.next("PATH");
    await([&] {
        for (const auto* object : findAll(rt::stage(), path))
            if (isVisible(*object)) fail(pathOf(*object) + " is still there");
    });
}

void Pilot::rests(Arguments& words) {
    const int frames = int(words.number("N", 30));
    for (int tries = 0; tries < 5 && !application_->draw(); ++tries) waitForOutside();  // for pictures of this screen
    for (int i = 1; i <= frames; ++i) {
        stepFrames(1);
        const std::string requester = rt::stage().needsDraw() ? describeDrawRequester(rt::stage()) : "the renderer";
        if (application_->draw()) fail(fmt::format("redrawn after {} frames, requested by {}", i, requester));
    }
}

void Pilot::expect(Arguments& words) {
    const std::string path = words.next("PATH"), text = words.rest();
    await([&] {
        const rt::DisplayObject& first = firstVisible(path);
        const auto found = findAll(rt::stage(), path);
        const auto shows = [&](const auto* object) {
            return isVisible(*object) && matchesWildcard(shownText(*object), text);
        };
        if (!text.empty() && std::ranges::none_of(found, shows))
            fail(fmt::format("{} shows \"{}\"", pathOf(first), shownText(first)));
    });
}

void Pilot::tree(Arguments& words) {
    const std::string path = words.path();
    const int depth = int(words.number("DEPTH", 1000));
    std::cout << describe(path.empty() ? rt::stage() : firstVisible(path), depth) << std::flush;
}

void Pilot::shot(Arguments& words) {
    const std::string name = words.next("FILE");
    // What comes may ask for more. What doesn't come keeps nobody.
    for (int i = 0; i < 30 && rt::frames().hasExternalWork(); ++i) stepFrames(1);
    const auto png = application_->shot()->encodePng();
    if (options_.shots.empty()) return;
    if (!rt::Folder(options_.shots).write(name, png)) fail("can't write it");
    std::cout << (options_.shots / name).string() << std::endl;
}

// A frame draws only what has changed since the one before.
void Pilot::checkRedraw(Arguments& words) {
    const int frames = int(words.number("N")), most = frames + 1000;
    for (int i = 0; i < frames || rt::stage().needsDraw(); ++i) {  // pictures may still be unpacked
        if (i == most) fail("the screen never shows what there is");
        stepFrames(1);
        application_->draw();
    }
    rt::gpu::Device& device = rt::gpu::Renderer::current().device();
    const auto seen = device.read({0, 0, device.screenWidth(), device.screenHeight()});
    const rt::ImagePtr whole = application_->shot();
    constexpr int alike = 32;  // of 255; where round edges meet plain insides, a few pixels differ
    constexpr std::ptrdiff_t few = 100;
    const auto pixels = whole->pixels();
    std::ptrdiff_t others = 0;
    for (std::size_t i = 0; i < seen.size(); ++i) others += std::abs(int(seen[i]) - int(pixels[i])) > alike;
    if (others > few) fail(fmt::format("{} values on the screen aren't as they should be", others));
}

// The server.

server::Server& Pilot::server() {
    if (options_.serverPort) fail("the server obeys the first client only");
    if (!server_) {
        server_ = std::make_unique<server::Server>(
            server::Server::Options{.newbieStep = 10, .clock = [this] { return serverMillis_.load(); }});
        serverStep_ = clock_.now();
    }
    return *server_;
}

// Answers arrive within 300 ms of the client's time, however busy the machine is.
void Pilot::keepServerInStep() {
    if (clock_.now() - serverStep_ >= 300ms) waitForServer();
}

void Pilot::waitForServer() {
    serverStep_ = clock_.now();
    serverMillis_ = startTime.time_since_epoch().count() + clock_.millis();
    if (server_) server_->visit([](server::Game& game) { game.calendar.runDue(); });
    waitForOthers();
    if (!options_.tellTime) return;
    options_.tellTime(clock_.now());
    waitForOthers();
}

void Pilot::advanceTo(rt::Nanos time) {
    clock_.advance(std::max(rt::Nanos(0), time - clock_.now()));
    waitForServer();
}

void Pilot::clock(Arguments& words) {
    server().order("clock " + words.rest());
    std::int64_t now = 0;
    server().visit([&](server::Game& game) { now = game.now(); });
    clock_.setWall(std::chrono::system_clock::time_point(rt::Millis(now)));
}

void Pilot::order(Arguments& words) {
    server().order(words.rest());
    waitForOthers();  // what it sends arrives
}

void Pilot::other(Arguments& words) {
    if (!other_) other_ = std::make_unique<OtherClient>(server().httpPort(), options_.shots);
    const std::string line = words.rest();
    if (application_) stepFrames(settling);  // what ours has just been told to do reaches the server first
    const auto runThere = [&] { other_->run(line, clock_.now(), [this](rt::Nanos time) { advanceTo(time); }); };
    if (line.starts_with("login "))
        withClubs(runThere);
    else
        runThere();
}

}  // namespace korvale::pilot
