/*
 * Runs script commands against a client and, unless a serverPort is given, a server in the same
 * process. run() finds the command in a table, starts a client if it needs one, and calls the
 * method, which usually works through stepFrames() and await(). A frame advances the manual clock
 * by a fixed step; waitForOutside() holds that clock while answers or files are pending, so slow
 * work costs real time but no client time. waitForServer() hands the client's time to the server
 * and lets the other threads come to rest.
 */
#include "tools/pilot/Pilot.h"

#include "data/device/SoundManager.h"
#include "protocol/ProtocolManager.h"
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

// The client's time per frame, about 33.3 ms, however long the frame really takes.
constexpr rt::Nanos frameTime = rt::Nanos(1s) / 30;
constexpr int settling = 10;  // frames until a click has sent its request

// A fixed date, so that scripts give the same result every day.
constexpr std::chrono::sys_time<rt::Millis> startTime = std::chrono::sys_days(2024y / 5 / 1) + 12h;

// await() catches std::runtime_error and tries again, so a check that fails through this function
// is repeated there. The std::invalid_argument of Arguments is a logic_error and passes through
// await() at once.
[[noreturn]] void fail(const std::string& why) {
    throw std::runtime_error(why);
}

// Whether any other thread is running or ready to run: the server, a loader, a decoder.
bool otherThreadsBusy() {
    const std::string own = std::to_string(gettid());
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
        std::string line;
        std::getline(std::ifstream(thread.path() / "stat"), line);
        // A stat line looks like "42 (name) S 1 …". The name may itself contain parentheses, so
        // the search starts from the end; the state is two characters after the last one. If the
        // thread has just ended, the line is empty: npos + 2 wraps to 1, which isn't below the
        // size of 0, and the thread counts as idle.
        const auto state = line.rfind(')') + 2;  // after the thread's id and name
        if (thread.path().filename() != own && state < line.size() && line[state] != 'S') return true;
    }
    return false;
}

// Waits until all other threads are idle. Checks several times, because a thread may pass work to one that was already
// checked.
void waitForOthers() {
    constexpr int looks = 3;
    for (int idle = 0; idle < looks; ++idle)
        if (otherThreadsBusy()) {
            // The loop's increment turns this into 0, so three idle looks in a row are needed,
            // counted afresh after each busy one.
            idle = -1;
            std::this_thread::sleep_for(100us);
        }
}

}  // namespace

// Single source for the names, the help texts and the methods; run() looks commands up here.
// Entries without a last value need a client: run() starts one for them, or refuses if the client
// has ended. Those with `false` also work without one, such as `restart` after an exit.
std::span<const Pilot::Command> Pilot::commands() {
    static constexpr Command all[] = {
        {"login", "NAME", "starts the client, logs in, and closes the pop-ups on the main screen", &Pilot::login,
         false},
        {"open", "MODULE [NUMBER]", "opens a screen from the main screen, with this number as its data", &Pilot::open},
        {"click", "PATH", "clicks as soon as buttons accept it", &Pilot::click},
        {"doubleclick", "PATH", "clicks twice in a row", &Pilot::doubleClick},
        {"press", "PATH", "presses and holds", &Pilot::press},
        {"release", "[PATH]", "releases there, or at the pointer's position", &Pilot::release},
        {"drag", "PATH DX DY", "drags slowly and stops before the release", &Pilot::drag},
        {"fling", "PATH DX DY", "drags and releases while moving", &Pilot::fling},
        {"carry", "PATH PATH", "drags one object onto another", &Pilot::carry},
        {"type", "PATH TEXT", "replaces the text of an input field", &Pilot::type},
        {"key", "NAME", "presses a key: Return, Escape, Backspace, Left, A …; AC Back is the back key", &Pilot::key},
        {"followguide", "[N]", "taps N times on the target that the guide highlights", &Pilot::followGuide},
        {"monkey", "N [PATH] [SEED]", "sends N random taps, half of them on buttons, only within PATH", &Pilot::monkey},
        {"wait", "PATH", "waits until the object is visible", &Pilot::wait},
        {"gone", "PATH", "waits until no object of this path is visible", &Pilot::gone},
        {"clicksound", "", "fails if the last tap was silent", &Pilot::clickSound},
        {"rests", "[N]", "fails if the screen is redrawn within N frames", &Pilot::rests},
        {"requests", "N", "waits a minute, and fails if the client sends more than N requests", &Pilot::requests},
        {"expect", "PATH [TEXT]", "waits until the object is visible and shows this text; * is a wildcard",
         &Pilot::expect},
        {"frames", "N", "runs N frames", &Pilot::frames},
        {"seconds", "N", "runs for N seconds without waiting for answers or downloads", &Pilot::seconds},
        {"checkredraw", "N", "draws N frames incrementally; fails if the last one differs from a full redraw",
         &Pilot::checkRedraw},
        {"suspend", "SECONDS", "suspends the client and resumes it with a lost GPU context", &Pilot::suspend},
        {"tree", "[PATH] [DEPTH]", "prints the object and its children", &Pilot::tree},
        {"shot", "FILE.png", "with --shots: saves a picture after all images have loaded", &Pilot::shot},
        {"skin", "CLASS", "shows a skin instead of the game", &Pilot::skin, false},
        {"gallery", "[PAGE]", "shows widgets instead of the game", &Pilot::gallery, false},
        {"size", "WIDTH HEIGHT", "restarts the client with this screen size", &Pilot::size, false},
        {"restart", "", "restarts the client with its stored files", &Pilot::restart, false},
        {"ended", "", "waits until the client has ended", &Pilot::ended, false},
        {"clock", "TIME", "sets the clock of device and server: 2024-05-01T20:30:00 (UTC), or +SECONDS", &Pilot::clock,
         false},
        {"server", "ORDER", "sends an order to the server; see korvale-server --help", &Pilot::order, false},
        {"other", "COMMAND", "runs a command in a second player's client on the same server", &Pilot::other, false},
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
    device_.package = options_.package;
}

Pilot::~Pilot() {
    stop();
}

// A command also fails after its method has returned, if arguments are left over or the client has
// logged an error meanwhile. Thus `restart now` does restart the client and then throws.
void Pilot::run(const ScriptLine& line) {
    const auto command = std::ranges::find(commands(), line.command, &Command::name);
    if (command == commands().end()) fail("no such command");
    // readScript() has trimmed the line, so its text begins with the command and the rest are the
    // arguments.
    Arguments words(std::string_view(line.text).substr(line.command.size()));
    if (command->needsClient && exitCode_) fail("the client has ended");
    if (command->needsClient && !application_) start();
    (this->*command->run)(words);
    if (!words.empty()) fail("too many arguments: " + words.rest());
    if (const std::string fault = faults_.take(); !fault.empty()) fail("the client logged an error: " + fault);
}

void Pilot::run(std::string_view script) {
    std::istringstream lines{std::string(script)};
    for (const ScriptLine& line : readScript(lines)) run(line);
}

// Client.

void Pilot::start() {
    stop();
    exitCode_.reset();
    application_ = std::make_unique<rt::Application>(device_, clock_);
    std::string http;
    // A skin is shown without a server, so none is started for it and `http` stays empty.
    // Otherwise server() creates this pilot's own server on first use, unless another pilot's port
    // was given.
    if (client_.skin.empty()) {
        http = fmt::format("http://127.0.0.1:{}", options_.serverPort ? options_.serverPort : server().httpPort());
        client_.serverList = http + "/resource/serverlist/servers.xml";
        client_.legalLine = http + "/legal";
    }
    running_ = gallery_.empty() ? startClient(client_) : showGallery(gallery_, http);
    stepFrame();
}

// Releases in the reverse order of start(), so what runs in the application goes before the
// application itself. Leaves exitCode_ alone, because stepFrame() has just stored it when the
// client ends by itself.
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

// Once the client has ended, await() can't step any more frames, but the check succeeds through
// exitCode_. If no client was ever started, the check fails at once instead of waiting.
void Pilot::ended(Arguments&) {
    await([this] {
        if (!exitCode_) fail("the client is still running");
    });
}

// Time.

void Pilot::waitForOutside() {
    // An answer that has already arrived is handled in the next frame.
    const auto awaits = [] {
        return rt::frames().hasExternalWork() &&
               !(SocketManager::exists() && SocketManager::instance().hasQueuedPackages());
    };
    // All threads may be idle for a moment between an answer and the next request, so this checks for 50 ms.
    const auto nothingComes = [&] {
        // Brings the server up to date first, since the missing answer may hang on an event that
        // is due there.
        waitForServer();
        for (int looks = 0; looks < 50; ++looks) {
            if (!awaits() || otherThreadsBusy()) return false;
            application_->step();
            std::this_thread::sleep_for(1ms);
        }
        return true;
    };
    // Steps the application without advancing clock_. After `patience` of real time, the work is
    // given up only if nothing moves for 50 looks; if another thread is busy or the work has
    // ended, the timeout starts again. With the default, a download that keeps a thread busy may
    // thus take longer than 5 s.
    auto begun = steady_clock::now();
    while (awaits()) {
        application_->step();
        std::this_thread::sleep_for(100us);
        if (steady_clock::now() - begun < options_.patience) continue;
        if (nothingComes()) rt::frames().giveUpExternalWork();
        begun = steady_clock::now();
    }
}

// The clock moves first, so that the server and the frame both see the new time. A client that
// exits with restartCode is started again, and start() steps its first frame; with another code it
// is stopped, and the next call fails.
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
        // Checked for each frame, because the frame before may have ended the client; stepFrame()
        // then reports it.
        if (application_) waitForOutside();
        stepFrame();
    }
}

void Pilot::await(const std::function<void()>& done) {
    // Both limits must pass before the error is final. Client time alone would run out too early,
    // as 60 s are only about 1800 frames and may take a moment; real time alone would depend on
    // the speed of the machine.
    const rt::Nanos end = clock_.now() + 60s;
    const auto realEnd = steady_clock::now() + options_.patience;
    for (;;) {
        try {
            return done();
        } catch (const std::runtime_error&) {
            const bool late = clock_.now() > end;
            if (!application_ || (late && steady_clock::now() > realEnd)) throw;
            if (late) std::this_thread::sleep_for(1ms);  // only another thread can still change the result
        }
        stepFrames(1);
    }
}

void Pilot::frames(Arguments& words) {
    stepFrames(int(words.number("N")));
}

void Pilot::seconds(Arguments& words) {
    // Calls stepFrame() rather than stepFrames(), so time passes even while an answer is pending.
    // The server still follows through keepServerInStep().
    const rt::Nanos end = clock_.now() + std::chrono::duration_cast<rt::Nanos>(rt::Seconds(words.number("N")));
    while (clock_.now() < end) stepFrame();
}

void Pilot::requests(Arguments& words) {
    const auto most = std::size_t(words.number("N"));
    std::vector<int> sent;
    // Declared after `sent`, so it is destroyed before the vector that the handler fills.
    rt::Scope minute;
    ProtocolManager::instance().sent.connect(minute, [&](int command) { sent.push_back(command); });
    const rt::Nanos end = clock_.now() + 60s;
    while (clock_.now() < end) stepFrame();
    // Exactly N requests still pass; the message lists the command numbers in the order they were
    // sent.
    if (sent.size() > most) fail(fmt::format("{} requests: {}", sent.size(), fmt::join(sent, " ")));
}

void Pilot::suspend(Arguments& words) {
    const auto happens = [](SDL_EventType type) {
        SDL_Event event{};
        event.type = type;
        SDL_PushEvent(&event);
    };
    happens(SDL_APP_WILLENTERBACKGROUND);
    // Lets the client handle the move to the background before the time jumps.
    stepFrame();
    // The whole pause passes in one step without frames, so on resuming the client finds a single
    // large gap. Both events are queued after it and handled in the same frame, the lost context
    // first.
    clock_.advance(std::chrono::duration_cast<rt::Nanos>(rt::Seconds(words.number("SECONDS"))));
    happens(SDL_RENDER_DEVICE_RESET);
    happens(SDL_APP_DIDENTERFOREGROUND);
    stepFrame();
}

// Checks.

void Pilot::wait(Arguments& words) {
    const std::string path = words.next("PATH");
    await([&] { firstVisible(path); });
}

void Pilot::gone(Arguments& words) {
    const std::string path = words.next("PATH");
    await([&] {
        for (const auto* object : findAll(rt::stage(), path))
            if (isVisible(*object)) fail(pathOf(*object) + " is still visible");
    });
}

void Pilot::clickSound(Arguments&) {
    if (!SoundManager::instance().clickPlaying()) fail("the tap was silent");
}

void Pilot::rests(Arguments& words) {
    const int frames = int(words.number("N", 30));
    // Draws until nothing is left to redraw, at most five times, so that the count below begins
    // with a screen at rest.
    for (int tries = 0; tries < 5 && !application_->draw(); ++tries)
        waitForOutside();  // until the images of this screen are loaded
    for (int i = 1; i <= frames; ++i) {
        stepFrames(1);
        const std::string requester = rt::stage().needsDraw() ? describeDrawRequester(rt::stage()) : "the renderer";
        if (application_->draw()) fail(fmt::format("redrawn after {} frames, requested by {}", i, requester));
    }
}

// One visible object with a matching text is enough, even if several share the path; the error
// quotes the first. Without TEXT, only visibility counts. `expect a/b 12*` accepts "12" and "120".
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
    // Both arguments are optional: in `tree 3`, path() leaves the number alone, so the whole stage
    // is printed to depth 3.
    const int depth = int(words.number("DEPTH", 1000));
    std::cout << describe(path.empty() ? rt::stage() : firstVisible(path), depth) << std::flush;
}

void Pilot::shot(Arguments& words) {
    const std::string name = words.next("FILE");
    // Loaded files may request others. Doesn't wait for downloads that have timed out.
    for (int i = 0; i < 30 && rt::frames().hasExternalWork(); ++i) stepFrames(1);
    // Draws and encodes even if there is no folder to save to, so a script takes the same path
    // with and without --shots.
    const auto png = application_->shot()->encodePng();
    if (options_.shots.empty()) return;
    if (!rt::Folder(options_.shots).write(name, png)) fail("can't write the file");
    std::cout << (options_.shots / name).string() << std::endl;
}

// Frames are drawn incrementally; compares the last one with a full redraw.
void Pilot::checkRedraw(Arguments& words) {
    // The limit stops a screen that never comes to rest: with N = 60, the command fails once 1060
    // frames have been drawn and another is still requested.
    const int frames = int(words.number("N")), most = frames + 1000;
    for (int i = 0; i < frames || rt::stage().needsDraw(); ++i) {  // images may still be decoding
        if (i == most) fail("the screen keeps requesting frames");
        stepFrames(1);
        application_->draw();
    }
    rt::gpu::Device& device = rt::gpu::Renderer::current().device();
    // Reads the incrementally drawn picture before shot() makes the full redraw it is compared
    // with.
    const auto seen = device.read({0, 0, device.screenWidth(), device.screenHeight()});
    const rt::ImagePtr whole = application_->shot();
    constexpr int alike = 32;  // tolerance of 255; antialiased edges differ in a few pixels
    constexpr std::ptrdiff_t few = 100;
    const auto pixels = whole->pixels();
    std::ptrdiff_t others = 0;
    // Counts colour values, not pixels, so one pixel may count several times. 200 against 232 is
    // still alike, 233 is not; 100 such values pass and 101 fail.
    for (std::size_t i = 0; i < seen.size(); ++i) others += std::abs(int(seen[i]) - int(pixels[i])) > alike;
    if (others > few) fail(fmt::format("{} colour values differ from a full redraw", others));
}

// Server.

server::Server& Pilot::server() {
    if (options_.serverPort) fail("only the first client can send orders to the server");
    if (!server_) {
        server_ = std::make_unique<server::Server>(
            server::Server::Options{.newbieStep = 10, .clock = [this] { return serverMillis_.load(); }});
        serverStep_ = clock_.now();
    }
    return *server_;
}

// Answers arrive within 300 ms of the client's time, even on a busy machine.
void Pilot::keepServerInStep() {
    // Syncing in each frame would be slow, as waitForServer() looks through all threads several
    // times; this does it about every tenth frame.
    if (clock_.now() - serverStep_ >= 300ms) waitForServer();
}

void Pilot::waitForServer() {
    serverStep_ = clock_.now();
    // Must be set before runDue(), because the server reads its time from here. It is built from
    // clock_.millis() and not from wallMillis(), which clock() sets separately.
    serverMillis_ = startTime.time_since_epoch().count() + clock_.millis();
    if (server_) server_->visit([](server::Game& game) { game.scheduler.runDue(); });
    waitForOthers();
    if (!options_.tellTime) return;
    // In a second client, this passes the time to the pilot that owns the server. Answers may have
    // come in meanwhile, so this process's threads are awaited once more.
    options_.tellTime(clock_.now());
    waitForOthers();
}

void Pilot::advanceTo(rt::Nanos time) {
    // A time that has already passed is ignored: at 5 s, a call with 4 s advances by 0. No frame
    // is run here, only the server catches up.
    clock_.advance(std::max(rt::Nanos(0), time - clock_.now()));
    waitForServer();
}

void Pilot::clock(Arguments& words) {
    // The server alone interprets the text; the device then takes over the resulting time. Both
    // forms, a date and +SECONDS, therefore give the same time on both sides.
    server().order("clock " + words.rest());
    std::int64_t now = 0;
    server().visit([&](server::Game& game) { now = game.now(); });
    clock_.setWall(std::chrono::system_clock::time_point(rt::Millis(now)));
}

void Pilot::order(Arguments& words) {
    server().order(words.rest());
    waitForOthers();  // until its messages have arrived
}

void Pilot::other(Arguments& words) {
    // Started by the first `other` command and kept, so later ones find the second player where
    // the last one left off.
    if (!other_) other_ = std::make_unique<OtherClient>(server().httpPort(), options_.shots);
    const std::string line = words.rest();
    if (application_)
        stepFrames(settling);  // the requests of the first client reach the server before those of the second
    // While the other client runs, its reports advance this clock and the server, but this client
    // draws no frames.
    const auto runThere = [&] { other_->run(line, clock_.now(), [this](rt::Nanos time) { advanceTo(time); }); };
    // The second pilot can't change the settings of a server it doesn't own, so its login is
    // wrapped here, where the server is.
    if (line.starts_with("login "))
        withClubs(runThere);
    else
        runThere();
}

}  // namespace korvale::pilot
