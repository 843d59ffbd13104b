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

// The heartbeat. Logical frames come 30 times a second whatever the display does: clips, per-frame
// functions and matches are counted in them. Motion (tweens, drags, flings) moves at the display's rate.
// Everything here runs on the frame thread; only post() may be called from others.
class Frames : public Current<Frames> {
public:
    explicit Frames(Clock& clock);

    Clock& clock() const { return clock_; }

    // Emitted once a logical frame.
    Signal<> logicalFrame;
    // Emitted once a display frame with the seconds since the last one, after the logical frames.
    Signal<double> displayFrame;

    int rate() const { return rate_; }
    void setRate(int framesASecond);  // 0 stops logical frames until it is set again
    std::uint64_t count() const { return count_; }

    // Delays, by the clock and by logical frames. A call ends with its scope.
    std::weak_ptr<Cancellable> after(Scope& scope, Nanos delay, std::function<void()> call);
    std::weak_ptr<Cancellable> repeat(Scope& scope, Nanos period, std::function<void()> call);
    std::weak_ptr<Cancellable> inFrames(Scope& scope, int logicalFrames, std::function<void()> call);
    std::weak_ptr<Cancellable> next(Scope& scope, std::function<void()> call) {
        return inFrames(scope, 1, std::move(call));
    }
    void every(Scope& scope, std::function<void()> call, int priority = 0) {
        logicalFrame.connect(scope, std::move(call), priority);
    }

    // Hands a call to the frame thread, from any thread; it runs at the start of the next step.
    void post(std::function<void()> call);
    // Told (on the posting thread) that something was posted, so that a sleeping loop wakes.
    void setWaker(std::function<void()> waker);

    // Held while something outside is under way (a download, an answer): a clock that runs faster than
    // the world waits for it.
    std::shared_ptr<void> beginExternalWork();
    bool hasExternalWork() const { return outside_.use_count() > 1; }
    // From now on hasExternalWork() ignores what is under way: it doesn't arrive.
    void giveUpExternalWork() { outside_ = std::make_shared<int>(); }

    // One display frame: what was posted, due calls, logical frames, motion.
    void step();
    // When the next step has something to do.
    Nanos nextDue() const;

private:
    struct Delay;
    std::weak_ptr<Cancellable> book(Scope& scope, Nanos delay, Nanos period, std::function<void()> call);
    void runPosted();
    void runDelays();
    void runLogical();

    Clock& clock_;
    int rate_ = 30;
    std::uint64_t count_ = 0;
    std::uint64_t serial_ = 0;
    Nanos nextFrame_;
    Nanos lastStep_;
    std::multimap<Nanos, std::shared_ptr<Delay>> delays_;
    std::shared_ptr<int> outside_ = std::make_shared<int>();
    std::mutex postedMutex_;
    std::vector<std::function<void()>> posted_;
    std::function<void()> waker_;
};

inline Frames& frames() {
    return Frames::current();
}

}  // namespace rt
