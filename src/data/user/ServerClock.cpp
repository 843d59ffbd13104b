/*
 * Keeps the game's time in step with the server and derives weekdays and hours from it.
 * requestTime() measures a round trip, passes the corrected server time to TimerManager, which
 * time() reads, and then schedules itself again.
 */
#include "data/user/ServerClock.h"

#include "protocol/Net.h"

#include "match.pb.h"

#include <ctime>

namespace korvale {
namespace {

constexpr rt::Millis requestInterval{25'000};

}  // namespace

std::int32_t ServerClock::dayUTC() {
    const std::chrono::sys_time now{rt::Millis(time())};
    return std::int32_t(std::chrono::weekday(std::chrono::floor<std::chrono::days>(now)).c_encoding());
}

// Works in whole seconds, so the milliseconds of `moment` are dropped and the result is an exact
// hour.
std::int64_t ServerClock::localHour(std::int64_t moment, int hour) {
    const auto seconds = std::time_t(moment / 1000);
    std::tm date = *std::localtime(&seconds);
    date.tm_hour = hour;
    date.tm_min = date.tm_sec = 0;
    // Lets mktime() find out whether daylight saving time applies at the new hour. The value taken
    // from `moment` could be an hour off on a day when the clocks change.
    date.tm_isdst = -1;
    return std::int64_t(std::mktime(&date)) * 1000;
}

void ServerClock::requestTime() {
    const std::int64_t sentAt = rt::frames().clock().millis();
    // Used after success and after failure, so one lost answer doesn't end the chain of requests.
    const auto requestLater = [this] { rt::frames().after(scope_, requestInterval, [this] { requestTime(); }); };
    net().call(scope_, wire::LeagueSystemTimeReqMsg(),
               [this, sentAt, requestLater](const wire::LeagueSystemTimeRspMsg& answer) {
                   // If the answer arrives 200 ms after sending, 100 ms are added to the server's
                   // time.
                   const rt::Millis roundTrip{rt::frames().clock().millis() - sentAt};
                   if (roundTrip > Net::answerTimeout) return requestTime();  // too old to set a clock
                   // The answer was on its way for half of the round trip.
                   TimerManager::instance().setServerTimestamp(answer.sys_time() + roundTrip.count() / 2);
                   requestLater();
               },
               {.failed = [requestLater](const CallFailure&) { requestLater(); }, .errorBox = false});
}

}  // namespace korvale
