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

// Drives the real client as a player would, without a window and as fast as it can. Where the client waits for
// something outside (an answer, a download), its clock waits too.
class Pilot {
public:
    struct Options {
        std::filesystem::path storage;  // the device's files
        std::filesystem::path shots;    // empty: pictures are drawn, but not kept
        rt::Millis patience{5000};      // real time; it begins anew as long as anything outside still works
        int serverPort = 0;             // the stand-in server of another pilot; 0: one of its own
        // Brings the clock of that server to this client's time and returns when the server is idle.
        std::function<void(rt::Nanos)> tellTime{};
    };

    explicit Pilot(Options options);
    ~Pilot();

    void run(const ScriptLine& line);  // throws what went wrong
    void run(std::string_view script);
    void advanceTo(rt::Nanos time);  // by the clock that clients and server share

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
    void rests(Arguments& words);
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
    // Lets time pass until `done` no longer throws. Its last words stand when a minute of the client and the patience
    // are over.
    void await(const std::function<void()>& done);
    rt::Point reach(const std::string& path);  // brings the pointer onto an object
    void slide(Arguments& words, int frames, int rest);
    rt::Container& returnTo(const std::string& path);  // opens again what was opened last, if need be
    server::Server& server();
    void withClubs(const std::function<void()>& call);  // new accounts have their club meanwhile and know the game
    void keepServerInStep();
    void waitForServer();  // until what is due by its clock has happened and no thread works

    Options options_;
    rt::Application::Options device_;
    ClientOptions client_;
    std::string gallery_;  // in place of the client
    std::string opened_;   // by a word of the script: its id and data
    rt::ManualClock clock_;
    rt::Nanos buttonsPauseUntil_{0};  // of two quick clicks they drop the second
    Faults faults_;

    std::atomic<std::int64_t> serverMillis_;  // the client's clock, for the server's thread
    std::unique_ptr<server::Server> server_;
    rt::Nanos serverStep_{0};  // the client's time when the server last caught up

    std::unique_ptr<OtherClient> other_;
    std::unique_ptr<rt::Application> application_;
    std::shared_ptr<void> running_;
    std::optional<int> exitCode_;
};

}  // namespace korvale::pilot
