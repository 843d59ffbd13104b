#include "data/tables/user/ModuleOpenConfig.h"
#include "runtime/base/Log.h"
#include "tools/bench/Bench.h"
#include "tools/bench/Walker.h"

#include <fmt/format.h>

#include <array>

// Thirty days of a manager who plays four times a day. Each line tells how far he is by the evening, and what has
// opened that day: functions of the game, and clubs beaten for the first time.
namespace korvale::bench {
namespace {

constexpr std::int64_t oneHour = 3'600'000;
constexpr std::array copies{"clubs", "elite", "king", "peak", "journey"};

std::string opened(const std::map<int, int>& before, const std::map<int, int>& now, int from, int to) {
    std::string text;
    for (const auto& [kind, count] : now)
        if (const auto had = before.find(kind); count > (had == before.end() ? 0 : had->second))
            text += fmt::format("{} {} ", count - (had == before.end() ? 0 : had->second), copies[std::size_t(kind)]);
    for (const ModuleOpenVo& function : ModuleOpenConfig::instance().functions())
        if (function.level > from && function.level <= to) text += function.desc + " ";
    return text;
}

const Area career("thirty days of a manager", [] {
    rt::setLogEcho(rt::LogLevel::Error);
    Walker walker;
    const std::int64_t start = (walker.now() / (24 * oneHour) + 1) * 24 * oneHour;
    fmt::print("  {:>3} {:>5} {:>6} {:>6} {:>5} {:>7} {:>9} {:>8}  {}\n", "day", "level", "power", "clubs", "stars",
               "matches", "euro", "diamonds", "opened");
    std::map<int, int> before;
    int level = 0, idle = 0;
    for (int day = 1; day <= 30; ++day) {
        int matches = 0;
        for (const int hour : {8, 12, 18, 22}) {
            walker.setClock(start + (std::int64_t(day) * 24 + hour) * oneHour);
            walker.visit();
            matches += walker.matches();
        }
        const std::map<int, int> now = walker.beaten();
        const std::string news = opened(before, now, level, walker.level());
        fmt::print("  {:>3} {:>5} {:>6} {:>6} {:>5} {:>7} {:>9} {:>8}  {}\n", day, walker.level(), walker.power(),
                   now.at(0), walker.stars(), matches, walker.count(goods::Euro), walker.count(goods::Diamonds), news);
        idle += news.empty();
        before = now;
        level = walker.level();
    }
    print("days on which nothing opened", idle, "");
    constexpr std::array money{std::pair("euro", goods::Euro), std::pair("diamonds", goods::Diamonds),
                               std::pair("energy", goods::Energy), std::pair("experience", goods::UserExp)};
    for (const auto& [name, goods] : money)
        for (const auto& [source, sum] : walker.incomeOf(goods))
            print(fmt::format("{} of source {}", name, source), double(sum), "");
});

}  // namespace
}  // namespace korvale::bench
