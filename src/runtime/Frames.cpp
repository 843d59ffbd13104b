/*
 * Drives the main loop: step() runs posted calls, due timers, the logical frames that time has
 * made due, and one display frame. At rate 0 it stops after the posted calls. Timers are kept in
 * order of their due time, and serial numbers tell which were added during the current step.
 */
#include "runtime/Frames.h"

#include <algorithm>
#include <utility>

namespace rt {
namespace {
// After a long pause (debugger, suspended phone), the other missed frames are skipped.
constexpr int maxFramesPerStep = 5;
}  // namespace

struct Frames::Timer final : Cancellable {
    // The entry stays in the map until it is due, but whatever the call captured is released now.
    void cancel() override { alive = false, call = nullptr; }
    bool alive = true;
    std::uint64_t serial = 0;
    Nanos period{0};
    std::function<void()> call;
};

Frames::Frames(Clock& clock) : clock_(clock), nextFrame_(clock.now()), lastStep_(clock.now()) {}

void Frames::setRate(int framesPerSecond) {
    rate_ = std::max(0, framesPerSecond);
    nextFrame_ = clock_.now();
}

std::weak_ptr<Cancellable> Frames::after(Scope& scope, Nanos delay, std::function<void()> call) {
    return schedule(scope, delay, Nanos{0}, std::move(call));
}

std::weak_ptr<Cancellable> Frames::repeat(Scope& scope, Nanos period, std::function<void()> call) {
    // A period of 0 marks a single call, so repeating timers get at least 1 ns.
    return schedule(scope, period, std::max(period, Nanos{1}), std::move(call));
}

std::weak_ptr<Cancellable> Frames::schedule(Scope& scope, Nanos delay, Nanos period, std::function<void()> call) {
    auto entry = std::make_shared<Timer>();
    entry->serial = ++serial_;
    entry->period = period;
    entry->call = std::move(call);
    timers_.emplace(clock_.now() + delay, entry);
    scope.add(entry);
    return entry;
}

std::weak_ptr<Cancellable> Frames::inFrames(Scope& scope, int logicalFrames, std::function<void()> call) {
    const std::uint64_t due = count_ + std::uint64_t(std::max(1, logicalFrames));
    // The connection exists only after connect(), so the function finds it through this shared
    // holder.
    auto self = std::make_shared<std::weak_ptr<Cancellable>>();
    *self = logicalFrame.connect([this, due, self, call = std::move(call)] {
        if (count_ < due) return;
        if (auto link = self->lock()) link->cancel();
        call();
    });
    scope.add(*self);
    return *self;
}

void Frames::post(std::function<void()> call) {
    const std::lock_guard lock(postedMutex_);
    posted_.push_back(std::move(call));
    // The waker runs under the lock, so it must not call post() or setWaker(), which would
    // deadlock.
    if (waker_) waker_();
}

void Frames::setWaker(std::function<void()> waker) {
    const std::lock_guard lock(postedMutex_);
    waker_ = std::move(waker);
}

std::shared_ptr<void> Frames::beginExternalWork() {
    return externalWork_;
}

void Frames::step() {
    runPosted();
    // Updated even at rate 0, so the first display frame after a stop doesn't count the whole
    // pause.
    const Nanos now = clock_.now(), since = now - std::exchange(lastStep_, now);
    if (rate_ == 0) return;
    runTimers();
    runLogical();
    displayFrame.emit(std::chrono::duration<double>(since).count());
}

void Frames::runPosted() {
    std::vector<std::function<void()>> calls;
    {
        const std::lock_guard lock(postedMutex_);
        // Swapping lets the calls run without the lock. What they post waits for the next step.
        calls.swap(posted_);
    }
    for (auto& call : calls) guarded(call);
}

void Frames::runTimers() {
    const Nanos now = clock_.now();
    const std::uint64_t newest = serial_;  // timers added by the calls below wait for the next step
    for (auto it = timers_.begin(); it != timers_.end() && it->first <= now;) {
        const std::shared_ptr<Timer> entry = it->second;
        if (entry->alive && entry->serial > newest) {
            ++it;
            continue;
        }
        const Nanos due = it->first;
        timers_.erase(it);
        if (entry->alive) {
            if (entry->period > Nanos{0}) {
                entry->serial = ++serial_;
                // Limits the backlog after a pause: with a period of 10, due at 100 and now 1000,
                // the next call is due at 990, not 110. The new serial number keeps it for the
                // next step.
                timers_.emplace(std::max(due + entry->period, now - entry->period), entry);
                // Calls a copy, because the function may cancel its own timer, which clears the
                // original.
                guarded(std::function(entry->call));
            } else {
                entry->alive = false;
                guarded(std::exchange(entry->call, nullptr));
            }
        }
        // The call may have changed the map, so the search starts again.
        it = timers_.begin();
    }
}

void Frames::runLogical() {
    // The rate is checked each time, as a listener may set it to 0, by which the next line would
    // divide.
    for (int i = 0; i < maxFramesPerStep && rate_ > 0 && nextFrame_ <= clock_.now(); ++i) {
        nextFrame_ += Nanos{1'000'000'000} / rate_;
        ++count_;
        logicalFrame.emit();
    }
    // Drops frames still missed after five, leaving one due at once.
    nextFrame_ = std::max(nextFrame_, clock_.now() - Nanos{1});
}

Nanos Frames::nextDue() const {
    if (rate_ == 0) return Nanos::max();
    return timers_.empty() ? nextFrame_ : std::min(nextFrame_, timers_.begin()->first);
}

}  // namespace rt
