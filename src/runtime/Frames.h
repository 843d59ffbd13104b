#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

namespace rt {

// The main loop's clock. Clips, per-frame functions and matches count logical frames, 30 per second at any display
// rate. Tweens, drags and flings advance with the display frames. All functions belong to the frame thread, except
// post().
class Frames : public Current<Frames> {
public:
    explicit Frames(Clock& clock);

    Clock& clock() const { return clock_; }

    Signal<> logicalFrame;
    // Emitted once per display frame, after the logical frames, with the seconds since the last one.
    Signal<double> displayFrame;

    int rate() const { return rate_; }
    void setRate(int framesPerSecond);  // 0 stops all but post()
    std::uint64_t count() const { return count_; }

    // Timers, by the clock or by logical frames. They end with their scope.
    std::weak_ptr<Cancellable> after(Scope& scope, Nanos delay, std::function<void()> call);
    std::weak_ptr<Cancellable> repeat(Scope& scope, Nanos period, std::function<void()> call);
    std::weak_ptr<Cancellable> inFrames(Scope& scope, int logicalFrames, std::function<void()> call);
    std::weak_ptr<Cancellable> next(Scope& scope, std::function<void()> call) {
        return inFrames(scope, 1, std::move(call));
    }
    void every(Scope& scope, std::function<void()> call, int priority = 0) {
        logicalFrame.connect(scope, std::move(call), priority);
    }

    // Queues a call for the frame thread, from any thread. It runs at the start of the next step.
    void post(std::function<void()> call);
    // Called by post(), on the posting thread, to wake a sleeping main loop.
    void setWaker(std::function<void()> waker);

    // The caller keeps the token while a download or request is pending. Simulated clocks wait for it instead of
    // running ahead.
    std::shared_ptr<void> beginExternalWork();
    bool hasExternalWork() const { return externalWork_.use_count() > 1; }
    // Makes hasExternalWork() ignore all current tokens, whose work will never complete.
    void giveUpExternalWork() { externalWork_ = std::make_shared<int>(); }

    // Runs one display frame: posted calls, due timers, logical frames, then displayFrame.
    void step();
    // The time of the next logical frame or timer.
    Nanos nextDue() const;

private:
    struct Timer;
    std::weak_ptr<Cancellable> schedule(Scope& scope, Nanos delay, Nanos period, std::function<void()> call);
    void runPosted();
    void runTimers();
    void runLogical();

    Clock& clock_;
    int rate_ = 30;
    std::uint64_t count_ = 0;
    std::uint64_t serial_ = 0;
    Nanos nextFrame_;
    Nanos lastStep_;
    std::multimap<Nanos, std::shared_ptr<Timer>> timers_;
    std::shared_ptr<int> externalWork_ = std::make_shared<int>();
    std::mutex postedMutex_;
    std::vector<std::function<void()>> posted_;
    std::function<void()> waker_;
};

inline Frames& frames() {
    return Frames::current();
}

}  // namespace rt
