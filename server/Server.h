#pragma once

#include "data/user/NewbieStep.h"
#include "runtime/base/SourceFolder.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace korvale::server {

class Game;

// A game server for development and tests, on 127.0.0.1 only. It runs while the object exists.
class Server {
public:
    struct Options {
        std::filesystem::path root = rt::sourceFolder();  // contains configs/ and art/
        std::filesystem::path state{};                    // stores the accounts; empty: in memory only
        std::uint16_t port = 0, httpPort = 0;             // 0: any free port
        int newbieStep = NewbieStepEnum::Done;            // tutorial step of new accounts
        // Replaces the system clock; returns ms, on any thread. After advancing it, call runDue() of the scheduler.
        std::function<std::int64_t()> clock{};
    };

    Server();
    explicit Server(const Options& options);
    ~Server();

    std::uint16_t port() const;
    std::uint16_t httpPort() const;

    // Runs an order, see Orders.h. Throws std::invalid_argument if it fails.
    void order(const std::string& line);

    // Runs a function on the game thread, between two requests, and waits for it.
    void visit(const std::function<void(Game&)>& look);

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}  // namespace korvale::server
