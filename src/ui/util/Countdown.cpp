#include "ui/util/Countdown.h"

#include "data/user/ServerClock.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace korvale {

using namespace std::chrono_literals;

namespace {

// The countdown uses the server's time, so that it follows corrections of the client's clock.
rt::Nanos serverTime() {
    return rt::Millis(ServerClock::time());
}

}  // namespace

void Countdown::start(double seconds, TickHandler handler) {
    stop();
    constexpr double longest = 1e9;  // 31 years; longer times overflow as nanoseconds
    end_ = serverTime() + std::chrono::duration_cast<rt::Nanos>(rt::Seconds(std::min(seconds, longest)));
    handler_ = std::move(handler);
    if (left() > 0) scheduleTick();
}

int Countdown::left() const {
    const rt::Nanos rest = end_ - serverTime();
    return int(std::clamp<std::int64_t>((rest + 1s - 1ns) / 1s, 0, std::numeric_limits<int>::max()));
}

// Schedules the next call for the time at which the number changes, so that delays don't add up.
void Countdown::scheduleTick() {
    const rt::Nanos rest = end_ - serverTime();
    rt::frames().after(scheduled_, rest % 1s == 0ns ? 1s : rest % 1s, [this] {
        const int now = left();
        if (now > 0) scheduleTick();
        const TickHandler handler = handler_;  // may restart or destroy the countdown
        handler(now);
    });
}

void Countdown::countUp(int from, TickHandler handler) {
    stop();
    handler_ = std::move(handler);
    scheduleUpTick(rt::frames().clock().now() - from * 1s);
}

void Countdown::scheduleUpTick(rt::Nanos begun) {
    const auto passed = [begun] { return rt::frames().clock().now() - begun; };
    rt::frames().after(scheduled_, 1s - passed() % 1s, [this, begun, passed] {
        scheduleUpTick(begun);
        const TickHandler handler = handler_;
        handler(int(passed() / 1s));
    });
}

}  // namespace korvale
