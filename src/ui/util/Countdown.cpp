#include "ui/util/Countdown.h"

#include "data/user/ServerClock.h"

#include <algorithm>
#include <utility>

namespace korvale {

using namespace std::chrono_literals;

namespace {

// The server's time. Who counts down follows when the server corrects the client's clock.
rt::Nanos serverTime() {
    return rt::Millis(ServerClock::time());
}

}  // namespace

void Countdown::start(double seconds, TickHandler told) {
    stop();
    end_ = serverTime() + std::chrono::duration_cast<rt::Nanos>(rt::Seconds(seconds));
    told_ = std::move(told);
    if (left() > 0) scheduleTick();
}

int Countdown::left() const {
    const rt::Nanos rest = end_ - serverTime();
    return int(std::max(rt::Nanos(0), rest + 1s - 1ns) / 1s);
}

// The next call comes when the number changes, however late the last one was.
void Countdown::scheduleTick() {
    const rt::Nanos rest = end_ - serverTime();
    rt::frames().after(scheduled_, rest % 1s == 0ns ? 1s : rest % 1s, [this] {
        const int now = left();
        if (now > 0) scheduleTick();
        const TickHandler told = told_;  // may start or destroy the countdown
        told(now);
    });
}

void Countdown::countUp(int from, TickHandler told) {
    stop();
    told_ = std::move(told);
    scheduleUpTick(rt::frames().clock().now() - from * 1s);
}

void Countdown::scheduleUpTick(rt::Nanos begun) {
    const auto passed = [begun] { return rt::frames().clock().now() - begun; };
    rt::frames().after(scheduled_, 1s - passed() % 1s, [this, begun, passed] {
        scheduleUpTick(begun);
        const TickHandler told = told_;
        told(int(passed() / 1s));
    });
}

}  // namespace korvale
