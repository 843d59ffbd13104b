#pragma once

#include "data/user/ServerClock.h"

#include <cstdint>

// The game's days, for client and server: limits, tasks and offers are renewed at midnight in Beijing (UTC+8), whatever
// the time zones of the player and of the server. Days are numbered from 1970-01-01.
namespace korvale {

inline constexpr std::int64_t beijingOffset = 8 * ServerClock::hour;

constexpr std::int64_t dayOf(std::int64_t time) {
    return (time + beijingOffset) / ServerClock::day;
}
constexpr std::int64_t startOfDay(std::int64_t day) {
    return day * ServerClock::day - beijingOffset;
}
constexpr int weekdayOf(std::int64_t day) {  // 0 = Sunday
    return int((day + 4) % 7);               // day 0 was a Thursday
}

}  // namespace korvale
