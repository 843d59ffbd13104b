#pragma once

#include "runtime/Frames.h"

#include <functional>

namespace korvale {

// Tells each second how many are left, and 0 once the time has truly passed: a member of the view that shows them.
// A new start takes the place of the running one.
class Countdown {
public:
    using TickHandler = std::function<void(int left)>;

    void start(double seconds, TickHandler told);  // first told a second from now; nothing for 0 or less
    void stop() {
        scheduled_.end();
        end_ = rt::Nanos(0);
    }
    int left() const;  // rounded up; 0 when none runs

    void countUp(int from, TickHandler told);  // each second one more, until it is stopped

private:
    void scheduleTick();
    void scheduleUpTick(rt::Nanos begun);

    rt::Nanos end_{0};
    TickHandler told_;
    rt::Scope scheduled_;
};

}  // namespace korvale
