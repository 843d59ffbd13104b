#pragma once

#include "runtime/base/Callback.h"
#include "runtime/base/Current.h"
#include "runtime/base/Guard.h"
#include "runtime/base/PassList.h"

namespace korvale {

// Functions that run once every logical frame, in the order of adding.
class EnterFrameManager : public rt::Current<EnterFrameManager> {
public:
    using Call = rt::Callback<>;
    static EnterFrameManager& instance() { return current(); }

    // The returned link takes the function off again; a function that stands already is left as it is.
    std::weak_ptr<rt::Link> addEnterFrameEvent(const Call& call) {
        if (!call || calls_.contains(call)) return {};
        return calls_.add(call);
    }
    void removeEnterFrameEvent(const Call& call) { calls_.remove(call); }
    void removeAllEnterFrameEvents() { calls_.clear(); }

    void update() {
        calls_.each([](const Call& call) { rt::guarded(call); });
    }

private:
    rt::PassList<Call> calls_;
};

// Calls that wait for a number of logical frames. The same function may wait several times.
class DelayFrameManager : public rt::Current<DelayFrameManager> {
public:
    using Call = rt::Callback<>;
    static DelayFrameManager& instance() { return current(); }

    // With a wait of 0 it runs in the next frame, with 1 in the one after.
    std::weak_ptr<rt::Link> addDelayFrameEvent(const Call& call, unsigned framesToWait = 1) {
        if (!call) return {};
        return pending_.add({call, framesToWait});
    }
    void removeEnterFrameEvent(const Call& call) {  // the first one that waits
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
    rt::PassList<Pending> pending_;
};

}  // namespace korvale
