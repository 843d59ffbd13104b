#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Current.h"
#include "runtime/base/ReentrantList.h"

#include <algorithm>
#include <functional>
#include <string>

namespace korvale {

struct TimerCalls {
    std::function<void(int timerId)> tick = {};
    std::function<void(int timerId)> complete = {};  // after the last tick
};

// Millisecond timers, updated in every logical frame, and the game server's clock. After a slow frame or a suspended
// device, late timers catch up with one tick per frame.
class TimerManager : public rt::Current<TimerManager> {
public:
    static constexpr int endless = -1;

    explicit TimerManager(rt::Clock& clock) : clock_(clock) { setServerTimestamp(clock.wallMillis()); }
    static TimerManager& instance() { return current(); }

    // Starts a timer and returns its id; ids start at 1 and are never reused. After the last tick the timer stops and
    // can be reset; with `once` it is removed. It also ends with its scope.
    int addTimer(rt::Scope& scope, double delayMillis, int repeatCount, TimerCalls calls, bool once = false);
    int addTimer(rt::Scope& scope, double delayMillis, std::function<void(int)> tick) {
        return addTimer(scope, delayMillis, endless, {.tick = std::move(tick)});
    }
    void removeTimer(int id);

    void startTimer(int id);
    void stopTimer(int id);               // keeps its due time and count
    void resetTimer(int id);              // starts again from the first tick
    int getTimerCurrCount(int id) const;  // number of the next tick, from 1; -1: no such timer
    std::string totalIds() const;

    void update();

    // The server's time in milliseconds since 1970; the device's until the server has sent its own. Later changes of
    // the device's clock have no effect.
    std::int64_t timestamp() const { return clock_.millis() + serverOffset_; }
    std::chrono::system_clock::time_point date() const {
        return std::chrono::system_clock::time_point(std::chrono::milliseconds(timestamp()));
    }
    // Damaged times are limited to the years 1970 to 2200; much later ones would overflow as nanoseconds.
    void setServerTimestamp(std::int64_t millis) {
        constexpr std::int64_t latest = 7'258'118'400'000;
        serverOffset_ = std::clamp<std::int64_t>(millis, 0, latest) - clock_.millis();
    }

private:
    struct Timer {
        int id;
        double delay;
        int repeatCount;
        TimerCalls calls;
        bool once;
        std::int64_t due;
        int count = 1;
        bool stopped = false;
    };
    Timer* find(int id) const;
    void run(Timer& timer);

    rt::Clock& clock_;
    rt::ReentrantList<Timer> timers_;
    int lastId_ = 0;
    std::int64_t serverOffset_ = 0;
};

}  // namespace korvale
