#pragma once

#include "data/activity/SignData.h"

namespace korvale {

// A day of the calendar; `date` starts at 1.
struct SignDayData {
    std::int32_t date = 0;
    enum Status { STATUS_NONE, STATUS_SIGN } status = STATUS_NONE;
    bool canTake = false;  // today's, not signed in yet

    static SignDayData of(std::int32_t date, const DailySignInfo& info) {
        const bool signedDay = date <= info.signDay;
        return {date, signedDay ? STATUS_SIGN : STATUS_NONE, date == info.signDay + 1 && !info.isSigned};
    }
    friend bool operator==(const SignDayData&, const SignDayData&) = default;
};

}  // namespace korvale
