#pragma once

#include "engine/TimerManager.h"
#include "runtime/base/Scope.h"

#include <cstdint>

namespace korvale {

// The server's time, by which the game counts: countdowns, ends of activities, days. As long as a ServerClock stands,
// it keeps that time right by asking the server again and again.
class ServerClock {
public:
    ServerClock() { ask(); }

    // In milliseconds, as all times of the game.
    static constexpr std::int64_t minute = 60'000, hour = 60 * minute, day = 24 * hour, week = 7 * day;

    // Milliseconds since 1970; before the server's first answer those of the device.
    static std::int64_t time() { return TimerManager::instance().timestamp(); }
    static double secondsUntil(std::int64_t moment) { return double(moment - time()) / 1000; }
    static std::int32_t dayUTC();  // the weekday in UTC, 0 = Sunday

    // An hour of a moment's day, as the device's calendar has it.
    static std::int64_t localHour(std::int64_t moment, int hour);
    static bool isSameLocalDay(std::int64_t a, std::int64_t b) { return localHour(a, 0) == localHour(b, 0); }

private:
    void ask();

    rt::Scope scope_;
};

}  // namespace korvale
