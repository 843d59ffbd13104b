#include "server/world/Recurrence.h"

#include "data/user/GameDays.h"

namespace korvale::server {

std::int64_t Recurrence::after(std::int64_t millis) const {
    if (step_ > 0) return (millis / (step_ * ServerClock::minute) + 1) * step_ * ServerClock::minute;
    for (std::int64_t day = dayOf(millis);; ++day) {
        const std::int64_t time = startOfDay(day) + minute_ * ServerClock::minute;
        if (time > millis && (weekday_ == anyDay || weekday_ == weekdayOf(day))) return time;
    }
}

}  // namespace korvale::server
