#pragma once

#include <cstdint>

namespace korvale::server {

// Recurring times, in Beijing time.
class Recurrence {
public:
    static Recurrence daily(int hour, int minute = 0) { return {hour * 60 + minute, 0}; }
    static Recurrence eachMinutes(int count) { return {0, count}; }

    std::int64_t after(std::int64_t millis) const;  // the first time after `millis`

private:
    Recurrence(int minute, int step) : minute_(minute), step_(step) {}

    int minute_, step_;  // minute of the day; interval in minutes, 0: daily
};

}  // namespace korvale::server
