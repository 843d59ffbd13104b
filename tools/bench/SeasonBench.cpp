/*
 * Drives a game server with a clock that the benchmark sets by hand. It signs up the players,
 * moves on one day at a time through a season, and keeps the longest run of due work and the
 * longest save. A second server then starts from the saved file, three weeks later.
 */
#include "server/Orders.h"
#include "server/rivals/Season.h"
#include "tools/bench/Bench.h"

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <functional>

// The longest pauses of a server with 200 players in the super league: at midnight, while saving, and at the start.
namespace korvale::bench {
namespace {

constexpr int players = 200, daysOff = 21;
constexpr std::int64_t day = 24 * 3'600'000;

double millisOf(const std::function<void()>& work) {
    const double start = threadMillis();
    work();
    return threadMillis() - start;
}

void signUpAll(server::Game& game) {
    // The divisors spread the players evenly over 2 × 5 × 2 = 20 combinations, ten players in
    // each. Number 13 gets type 1, leagueType 1 and teamType 1.
    for (int i = 0; i < players; ++i)
        server::carryOut(fmt::format(R"(for manager{} do 162 {{"type":{},"leagueType":{},"teamType":{}}})", i, i % 2,
                                     i / 2 % 5, i / 10 % 2),
                         game);
}

const Area season("season of 200 players", [] {
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("korvale-season-{}", getpid());
    std::filesystem::create_directory(folder);
    std::int64_t now = 1'800'000'000'000;
    // The clock reads `now` by reference, so raising the variable moves the time of both servers.
    const server::Game::Settings settings{
        .configs = "configs", .state = folder / "accounts.json", .clock = [&now] { return now; }};
    const auto never = [](std::int64_t, const std::function<void()>&) {};
    double night = 0, saving = 0;
    {
        server::Game game(settings, never);
        signUpAll(game);
        for (int i = 0; i < server::Season::length; ++i) {
            now += day;
            night = std::max(night, millisOf([&] { game.scheduler.runDue(); }));
            saving = std::max(saving, millisOf([&] { game.accounts.save(); }));
        }
        signUpAll(game);
        game.accounts.save();
    }
    print("longest night", night, "ms");
    print("longest time to save", saving, "ms");
    now += daysOff * day;
    // The temporary server also ends within the measured call.
    print("start after three weeks", millisOf([&] { server::Game(settings, never); }), "ms");
    std::filesystem::remove_all(folder);
});

}  // namespace
}  // namespace korvale::bench
