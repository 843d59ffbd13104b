/*
 * Keeps timers in a list ordered by priority and runs those that are due on each update(). A run
 * calls the tick, then either moves the due time on or, after the last tick, stops the timer and
 * calls `complete`. Callbacks may remove or reset timers, so run() checks that its timer still
 * exists after the tick.
 */
#include "engine/TimerManager.h"

#include "runtime/base/Guard.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace korvale {
namespace {
// Order of the timers due in the same frame: delays up to 1 s first, then up to 2 s, then longer ones by due time.
int priority(double delay, std::int64_t due) {
    // The higher value comes first. The lower limit of 2 keeps long timers behind the 0 and -1 of
    // short ones, and the upper limit lets the negated value fit an int.
    if (delay <= 1000) return 0;
    if (delay <= 2000) return -1;
    constexpr std::int64_t last = std::numeric_limits<int>::max();
    return -int(std::clamp<std::int64_t>(due, 2, last));
}
}  // namespace

int TimerManager::addTimer(rt::Scope& scope, double delay, int repeatCount, TimerCalls calls, bool once) {
    const auto due = std::int64_t(double(clock_.millis()) + delay);
    const int id = ++lastId_;
    scope.add(timers_.add({id, delay, repeatCount, std::move(calls), once, due}, priority(delay, due)));
    return id;
}

TimerManager::Timer* TimerManager::find(int id) const {
    return timers_.findIf([&](const Timer& t) { return t.id == id; });
}

void TimerManager::removeTimer(int id) {
    timers_.removeIf([&](const Timer& t) { return t.id == id; });
}

void TimerManager::startTimer(int id) {
    if (Timer* timer = find(id)) timer->stopped = false;
}

void TimerManager::stopTimer(int id) {
    if (Timer* timer = find(id)) timer->stopped = true;
}

void TimerManager::resetTimer(int id) {
    Timer* timer = find(id);
    if (!timer) return;
    timer->stopped = false;
    timer->count = 1;
    // Counts from now, so time spent stopped causes no catching up.
    timer->due = std::int64_t(double(clock_.millis()) + timer->delay);
}

int TimerManager::getTimerCurrCount(int id) const {
    const Timer* timer = find(id);
    return timer ? timer->count : -1;
}

std::string TimerManager::totalIds() const {
    std::string ids;
    timers_.each([&](const Timer& timer) { ids += std::to_string(timer.id) + ' '; });
    return ids;
}

void TimerManager::update() {
    // Read once, so that all timers of this frame are compared with the same time.
    const std::int64_t now = clock_.millis();
    timers_.each([&](Timer& timer) {
        if (timer.due <= now && !timer.stopped) run(timer);
    });
}

void TimerManager::run(Timer& timer) {
    // `count` is the number of the tick about to run: with a `repeatCount` of 3 the third is the
    // last. A `repeatCount` of 0 still ticks once.
    const bool last = timer.repeatCount != endless && timer.count >= timer.repeatCount;
    const auto call = [&](const std::function<void(int)>& f) {
        if (f) rt::guarded([&] { f(timer.id); });
    };
    call(timer.calls.tick);
    if (!find(timer.id)) return;  // the tick removed its timer
    if (!last) {
        ++timer.count;
        // Adds to the old due time, not to the current time, so delays do not accumulate. A timer
        // of 1000 ms due at 1000 but run at 3500 is next due at 2000 and ticks again in the
        // following frame.
        timer.due = std::int64_t(double(timer.due) + timer.delay);
        return;
    }
    // Set before `complete`, because a reset in there clears it again.
    timer.stopped = true;
    call(timer.calls.complete);  // may reset the timer
    if (timer.once) removeTimer(timer.id);
}

}  // namespace korvale
