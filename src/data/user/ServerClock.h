#pragma once

#include "engine/TimerManager.h"
#include "runtime/base/Scope.h"

#include <cstdint>

namespace korvale {

// The server's time, used for countdowns, activities and days. While an instance exists, it requests the time
// regularly.
class ServerClock {
public:
    ServerClock() { requestTime(); }

    // In milliseconds, like all times of the game.
    static constexpr std::int64_t minute = 60'000, hour = 60 * minute, day = 24 * hour, week = 7 * day;

    // Milliseconds since 1970. Before the server's first answer, this is the device's time.
    static std::int64_t time() { return TimerManager::instance().timestamp(); }
    static double secondsUntil(std::int64_t moment) { return double(moment - time()) / 1000; }
    static std::int32_t dayUTC();  // weekday in UTC, 0 = Sunday

    // The moment of an hour on the day of `moment`, in the device's time zone.
    static std::int64_t localHour(std::int64_t moment, int hour);

private:
    void requestTime();

    rt::Scope scope_;
};

}  // namespace korvale
