#include "server/world/Recurrence.h"

#include "data/user/ServerClock.h"

#include <ctime>

namespace korvale::server {

std::int64_t Recurrence::after(std::int64_t millis) const {
    if (step_ > 0) return (millis / (step_ * ServerClock::minute) + 1) * step_ * ServerClock::minute;
    for (std::int64_t day = dayOf(millis);; ++day) {
        const std::int64_t time = startOfDay(day) + minute_ * ServerClock::minute;
        if (time > millis && (weekday_ == anyDay || weekday_ == weekdayOf(day))) return time;
    }
}

std::int64_t dayOf(std::int64_t millis) {
    const std::time_t seconds = millis / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    return (seconds + local.tm_gmtoff) / 86'400;
}

std::int64_t startOfDay(std::int64_t day) {
    const std::time_t seconds = day * 86'400;
    std::tm local{};
    localtime_r(&seconds, &local);
    return (seconds - local.tm_gmtoff) * 1000;
}

int weekdayOf(std::int64_t day) {
    return int((day + 4) % 7);  // day 0 was a Thursday
}

}  // namespace korvale::server
