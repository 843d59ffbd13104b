#pragma once

#include "runtime/system/Application.h"
#include "server/Server.h"
#include "startup/StartClient.h"
#include "tools/pilot/Faults.h"
#include "tools/pilot/OtherClient.h"
#include "tools/pilot/Script.h"

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>

namespace korvale::pilot {

// Drives the real client by a script, without a window and as fast as possible. The client's clock stops while it waits
// for an answer or a download.
class Pilot {
public:
    struct Options {
        std::filesystem::path storage;  // the folder of the device's files
        std::filesystem::path shots;    // the folder for pictures; if empty, they are drawn but not saved
        rt::Millis patience{5000};      // timeout in real time, which restarts while other threads are working
        int serverPort = 0;             // the port of another pilot's server; 0: starts its own
        // Advances the clock of that server to this client's time and returns when the server is idle.
        std::function<void(rt::Nanos)> tellTime{};
        std::filesystem::path package{};  // the folder of the client's package; empty: beside the program
    };

    explicit Pilot(Options options);
    ~Pilot();

    void run(const ScriptLine& line);  // throws if the command fails
    void run(std::string_view script);
    void advanceTo(rt::Nanos time);  // in the time that clients and server share

    struct Command {
        std::string_view name, takes, does;
        void (Pilot::*run)(Arguments&);
        bool needsClient = true;
    };
    static std::span<const Command> commands();

private:
    void login(Arguments& words);
    void open(Arguments& words);
    void click(Arguments& words);
    void doubleClick(Arguments& words);
    void press(Arguments& words);
    void release(Arguments& words);
    void drag(Arguments& words);
    void fling(Arguments& words);
    void carry(Arguments& words);
    void type(Arguments& words);
    void key(Arguments& words);
    void followGuide(Arguments& words);
    void monkey(Arguments& words);
    void wait(Arguments& words);
    void gone(Arguments& words);
    void clickSound(Arguments&);
    void rests(Arguments& words);
    void requests(Arguments& words);
    void frames(Arguments& words);
    void seconds(Arguments& words);
    void checkRedraw(Arguments& words);
    void suspend(Arguments& words);
    void tree(Arguments& words);
    void expect(Arguments& words);
    void shot(Arguments& words);
    void skin(Arguments& words);
    void gallery(Arguments& words);
    void size(Arguments& words);
    void restart(Arguments& words);
    void ended(Arguments& words);
    void clock(Arguments& words);
    void order(Arguments& words);
    void other(Arguments& words);

    void start();
    void stop();
    void stepFrames(int frames);
    void stepFrame();
    void waitForOutside();
    // Steps frames until `done` no longer throws. Rethrows its last exception after one minute of client time and the
    // real-time timeout.
    void await(const std::function<void()>& done);
    rt::Point reach(const std::string& path);  // moves the pointer onto an object
    void slide(Arguments& words, int frames, int rest);
    rt::Container& returnTo(const std::string& path);  // reopens the module that was opened last, if it was closed
    server::Server& server();
    void withClubs(const std::function<void()>& call);  // during the call, new accounts have a club and skip the guide
    void keepServerInStep();
    void waitForServer();  // until due events have run and all threads are idle

    Options options_;
    rt::Application::Options device_;
    ClientOptions client_;
    std::string gallery_;  // the gallery page shown instead of the game
    std::string opened_;   // the module that the script opened last, with its data
    rt::ManualClock clock_;
    rt::Nanos buttonsPauseUntil_{0};  // buttons ignore the second of two quick clicks
    Faults faults_;

    std::atomic<std::int64_t> serverMillis_;  // the client's clock, read by the server's thread
    std::unique_ptr<server::Server> server_;
    rt::Nanos serverStep_{0};  // the client's time at the last synchronisation with the server

    std::unique_ptr<OtherClient> other_;
    std::unique_ptr<rt::Application> application_;
    std::shared_ptr<void> running_;
    std::optional<int> exitCode_;
};

}  // namespace korvale::pilot
