#pragma once

#include <cstdint>

namespace korvale::server {

// Recurring times, in Beijing time.
class Recurrence {
public:
    static Recurrence daily(int hour, int minute = 0) { return {anyDay, hour * 60 + minute, 0}; }
    static Recurrence weekly(int weekday, int hour, int minute = 0) {
        return {weekday, hour * 60 + minute, 0};
    }  // 0: Sunday
    static Recurrence eachMinutes(int count) { return {anyDay, 0, count}; }

    std::int64_t after(std::int64_t millis) const;  // the first time after `millis`

private:
    static constexpr int anyDay = -1;
    Recurrence(int weekday, int minute, int step) : weekday_(weekday), minute_(minute), step_(step) {}

    int weekday_, minute_, step_;  // minute of the day; interval in minutes, 0: daily or weekly
};

}  // namespace korvale::server
