#pragma once

#include "runtime/base/Callback.h"
#include "runtime/base/Current.h"
#include "runtime/base/Guard.h"
#include "runtime/base/ReentrantList.h"

namespace korvale {

// Calls functions after a number of logical frames. The same function can be added several times.
class DelayFrameManager : public rt::Current<DelayFrameManager> {
public:
    using Call = rt::Callback<>;
    static DelayFrameManager& instance() { return current(); }

    // 0: called in the next frame, 1: in the one after.
    std::weak_ptr<rt::Cancellable> addDelayFrameEvent(const Call& call, unsigned framesToWait = 1) {
        if (!call) return {};
        return pending_.add({call, framesToWait});
    }
    void removeEnterFrameEvent(const Call& call) {  // only the first pending call
        pending_.removeIf([&](const Pending& p) { return p.call == call; });
    }
    void removeAllEnterFrameEvents() { pending_.clear(); }

    void update() {
        pending_.each([this](Pending& p) {
            if (p.framesToWait > 0) {
                --p.framesToWait;
                return;
            }
            pending_.removeIf([&](const Pending& other) { return &other == &p; });
            rt::guarded(p.call);
        });
    }

private:
    struct Pending {
        Call call;
        unsigned framesToWait;
    };
    rt::ReentrantList<Pending> pending_;
};

}  // namespace korvale
