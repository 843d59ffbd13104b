/*
 * Measures how long a server takes to answer 200 clients that ask for the same screen together.
 * The clients log in one after another, then go through ten kinds of request in two rounds. For
 * each kind, all requests are sent before the first answer is read, so that they can pile up at
 * the server. A missing answer ends the run with an exception.
 */
#include "protocol/CommandTable.h"
#include "server/Server.h"
#include "server/world/DefaultAnswer.h"
#include "tests/server/TestClient.h"
#include "tools/bench/Bench.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

namespace korvale::bench {
namespace {

constexpr int clients = 200;
// The requests of ten screens: power, footballers, provinces, clubs, ladder, store, player market, sponsors' friends,
// league table and scorers.
constexpr std::array screens{55, 56, 205, 79, 21, 19, 180, 23, 174, 173};

const Area crowded("200 clients, ten screens each", [] {
    using Clock = std::chrono::steady_clock;
    const auto since = [](Clock::time_point start) {
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
    };
    server::Server server;
    std::vector<std::unique_ptr<server::TestClient>> all;
    const Clock::time_point logIn = Clock::now();
    for (int i = 0; i < clients; ++i) {
        all.push_back(std::make_unique<server::TestClient>(server));
        all.back()->logIn("manager" + std::to_string(i));
    }
    print("log-ins of new accounts, each", since(logIn) / clients, "ms");

    for (const char* round : {"first time", "again"}) {
        std::vector<double> waits;
        const Clock::time_point start = Clock::now();
        for (const int screen : screens) {
            // The clock starts once for each kind of request, before the first one is built. A
            // wait therefore includes sending all 200 requests and reading the answers of the
            // clients before, so the last client's wait is about the length of the whole step.
            const Clock::time_point asked = Clock::now();
            for (const auto& client : all) {
                const std::unique_ptr<Message> request(CommandTable::instance().requests().at(screen)->New());
                server::fillMissingFields(*request, nullptr, 0);
                client->send(*request, screen);
            }
            for (const auto& client : all) {
                if (!client->receive(*CommandTable::instance().answerTo(screen)))
                    throw std::runtime_error("no answer to " + std::to_string(screen));
                waits.push_back(since(asked));
            }
        }
        print(std::string("all screens of all clients, ") + round, since(start), "ms");
        print("longest wait for an answer", std::ranges::max(waits), "ms");
    }
});

}  // namespace
}  // namespace korvale::bench
