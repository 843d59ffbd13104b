/*
 * Lets simulated managers with different habits play for thirty days, prints a table for each and
 * draws their curves into one picture. The walk advances a manager day by day, compares the state
 * with that of the previous row to find what is new, and adds a point to the curves. Totals by
 * source of income follow at the end.
 */
#include "data/tables/user/ModuleOpenConfig.h"
#include "runtime/base/Log.h"
#include "runtime/base/SourceFolder.h"
#include "tools/bench/Bench.h"
#include "tools/bench/LineCharts.h"
#include "tools/bench/SimulatedManager.h"

#include <fmt/format.h>

#include <array>

// Simulates three players for thirty days. Each line shows one player's progress in the evening, and what that day has
// unlocked: functions, and clubs beaten for the first time. The curves are part of the documentation.
namespace korvale::bench {
namespace {

constexpr std::int64_t oneDay = 24 * 3'600'000;
constexpr int days = 30, lately = 6;  // lately: the days over which income is summed
// The position is the kind used as key in the map of beaten clubs, so the order matters.
constexpr std::array copies{"clubs", "elite", "king", "peak", "journey"};

const std::array<std::pair<const char*, Habits>, 3> managers{
    {{"plays all he can, four times a day", {.hours = {8, 12, 18, 22}}},
     {"plays twelve matches a day, buys nothing", {.hours = {12, 20}, .matchesADay = 12, .buys = false}},
     {"comes every third day", {.hours = {12, 20}, .everyDays = 3}}}};

// A kind missing from the earlier map counts as zero: 3 clubs before and 5 now give "2 clubs".
// Functions count above the old level and up to the new one, so none is listed in two rows.
std::string opened(const std::map<int, int>& before, const std::map<int, int>& now, int from, int to) {
    std::string text;
    for (const auto& [kind, count] : now)
        if (const auto had = before.find(kind); count > (had == before.end() ? 0 : had->second))
            text += fmt::format("{} {} ", count - (had == before.end() ? 0 : had->second), copies[std::size_t(kind)]);
    for (const ModuleOpenVo& function : ModuleOpenConfig::instance().functions())
        if (function.level > from && function.level <= to) text += function.desc + " ";
    return text;
}

std::int64_t earned(SimulatedManager& walker, std::int32_t goods) {
    std::int64_t sum = 0;
    for (const auto& [source, income] : walker.incomeOf(goods)) sum += income;
    return sum;
}

void walk(const char* name, const Habits& habits, LineCharts& curves) {
    fmt::print("\n  A player who {}\n  {:>3} {:>5} {:>6} {:>6} {:>5} {:>7} {:>9} {:>8}  {}\n", name, "day", "level",
               "power", "clubs", "stars", "matches", "euro", "diamonds", "opened");
    SimulatedManager walker(habits);
    // The next full day after the manager's present time, so that the rows lie whole days apart.
    const std::int64_t start = (walker.now() / oneDay + 1) * oneDay;
    std::map<int, int> before;
    // The row of zeros gives the first day something to be subtracted from, and keeps the span
    // below from being zero.
    std::vector<std::array<std::int64_t, 2>> earnings{{}};  // the totals at the end of each day
    int level = 0, idle = 0;
    for (int day = 1; day <= days; day += habits.everyDays) {
        walker.spend(start + day * oneDay);
        const std::map<int, int> now = walker.beaten();
        // Must run before the previous state is overwritten below.
        const std::string news = opened(before, now, level, walker.level());
        fmt::print("  {:>3} {:>5} {:>6} {:>6} {:>5} {:>7} {:>9} {:>8}  {}\n", day, walker.level(), walker.power(),
                   now.at(0), walker.stars(), walker.matches(), walker.count(goods::Euro),
                   walker.count(goods::Diamonds), news);
        // Counts rows, not calendar days: for a player who comes every third day, the days between
        // are not included.
        idle += news.empty();
        before = now;
        level = walker.level();
        earnings.push_back({earned(walker, goods::Diamonds), earned(walker, goods::Euro)});
        // The span is in rows: for a visit every third day, 6 / 3 = 2 rows cover the six days.
        // Early on there are fewer rows to use. The interval between visits must not exceed
        // lately, or the span would be zero and perDay would divide by it.
        const std::size_t span = std::min(earnings.size() - 1, std::size_t(lately / habits.everyDays));
        const auto perDay = [&](std::size_t money) {
            return double(earnings.back()[money] - earnings[earnings.size() - 1 - span][money]) /
                   double(span * std::size_t(habits.everyDays));
        };
        // The order must match the titles given to the charts below.
        curves.add(day, {double(level), double(now.at(0)), double(walker.power()), perDay(0), perDay(1)});
    }
    print("days on which nothing opened", idle, "");
    constexpr std::array money{std::pair("euro", goods::Euro), std::pair("diamonds", goods::Diamonds),
                               std::pair("energy", goods::Energy), std::pair("experience", goods::UserExp)};
    for (const auto& [unit, goods] : money)
        for (const auto& [source, sum] : walker.incomeOf(goods))
            print(fmt::format("{} of source {}", unit, source), double(sum), "");
}

const Area career("thirty days of a manager", [] {
    rt::setLogEcho(rt::LogLevel::Error);
    LineCharts curves({"Level", "Clubs beaten", "Power", "Diamonds a day", "Euro a day"}, days);
    for (const auto& [name, habits] : managers) {
        // Starts the curves of this manager before walk adds points to them.
        curves.begin(name);
        walk(name, habits, curves);
    }
    const std::string file = "docs/pictures/career.svg";
    // Replaces the picture in the source folder, so a run changes the documentation.
    curves.write(rt::sourceFolder() + "/" + file);
    fmt::print("\n  drawn: {}\n", file);
});

}  // namespace
}  // namespace korvale::bench
