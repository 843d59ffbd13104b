#pragma once

#include "data/user/GameDays.h"

#include <cstdint>

// Clubs fight from Monday to Thursday at 20:00 Beijing time, regardless of the player's time zone.
namespace korvale::UnionFightTimes {

// Times of day, in milliseconds since midnight.
inline constexpr std::int64_t eightPm = 20 * ServerClock::hour, signupEnds = 19 * ServerClock::hour,
                              begins = eightPm + ServerClock::minute,
                              ends = eightPm + 30 * ServerClock::minute;  // the next sign-up begins then, too

constexpr bool isFightDay(std::int64_t day) {
    return weekdayOf(day) >= 1 && weekdayOf(day) <= 4;
}

constexpr bool isWithin(std::int64_t time, std::int64_t from, std::int64_t to) {
    const std::int64_t today = dayOf(time), passed = time - startOfDay(today);
    return isFightDay(today) && passed >= from && passed < to;
}
constexpr bool isSignupOpen(std::int64_t time) {
    return !isWithin(time, signupEnds, ends);
}
constexpr bool isFightTime(std::int64_t time) {
    return isWithin(time, begins, ends);
}

// The day number of the current fight, or of the next one.
constexpr std::int64_t nextFight(std::int64_t time) {
    std::int64_t evening = dayOf(time);
    while (!isFightDay(evening) || time >= startOfDay(evening) + ends) ++evening;
    return evening;
}

}  // namespace korvale::UnionFightTimes
