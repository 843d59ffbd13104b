/*
 * Finds the first recurrence strictly after a given time.
 */
#include "server/world/Recurrence.h"

#include "data/user/GameDays.h"

namespace korvale::server {

std::int64_t Recurrence::after(std::int64_t millis) const {
    // Steps count from time 0: with a step of 15, minute 30 gives 45.
    if (step_ > 0) return (millis / (step_ * ServerClock::minute) + 1) * step_ * ServerClock::minute;
    const std::int64_t time = startOfDay(dayOf(millis)) + minute_ * ServerClock::minute;
    return time > millis ? time : time + ServerClock::day;
}

}  // namespace korvale::server
