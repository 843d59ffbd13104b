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

// A game server for development and tests, on 127.0.0.1 only. It runs from its making to its end.
class Server {
public:
    struct Options {
        std::filesystem::path root = rt::sourceFolder();  // the folder that holds configs/
        std::filesystem::path state{};                    // keeps accounts between runs
        std::uint16_t port = 0, httpPort = 0;             // 0 takes a free one
        int newbieStep = NewbieStepEnum::Done;            // of new accounts
        // Returns the time in ms in place of the system's clock, on any thread. What is due then happens when the
        // caller, having advanced this clock, calls catchUp() of the calendar.
        std::function<std::int64_t()> clock{};
    };

    Server();
    explicit Server(const Options& options);
    ~Server();

    std::uint16_t port() const;
    std::uint16_t httpPort() const;

    // Carries out an order (see Orders.h); throws std::invalid_argument for a line that is none.
    void order(const std::string& line);

    // Lets a test look into the world, between two requests.
    void visit(const std::function<void(Game&)>& look);

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}  // namespace korvale::server
