#pragma once

#include "runtime/Frames.h"

#include <functional>

namespace korvale {

// Calls a handler every second with the remaining seconds, and with 0 at the end. A new start replaces the running
// countdown.
class Countdown {
public:
    using TickHandler = std::function<void(int left)>;

    void start(double seconds, TickHandler handler);  // first called after a second; does nothing for 0 or less
    void stop() {
        scheduled_.end();
        end_ = rt::Nanos(0);
    }
    int left() const;  // rounded up; 0: not running

    void countUp(int from, TickHandler handler);  // counts up every second, until it is stopped

private:
    void scheduleTick();
    void scheduleUpTick(rt::Nanos begun);

    rt::Nanos end_{0};
    TickHandler handler_;
    rt::Scope scheduled_;
};

}  // namespace korvale
