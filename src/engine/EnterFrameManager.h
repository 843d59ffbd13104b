#pragma once

#include "runtime/base/Callback.h"
#include "runtime/base/Current.h"
#include "runtime/base/Guard.h"
#include "runtime/base/ReentrantList.h"

namespace korvale {

// Calls functions in every logical frame, in the order in which they were added.
class EnterFrameManager : public rt::Current<EnterFrameManager> {
public:
    using Call = rt::Callback<>;
    static EnterFrameManager& instance() { return current(); }

    // Returns a handle that removes the function. Does nothing if the function was already added.
    std::weak_ptr<rt::Cancellable> addEnterFrameEvent(const Call& call) {
        if (!call || calls_.contains(call)) return {};
        return calls_.add(call);
    }
    void removeEnterFrameEvent(const Call& call) { calls_.remove(call); }
    void removeAllEnterFrameEvents() { calls_.clear(); }

    void update() {
        calls_.each([](const Call& call) { rt::guarded(call); });
    }

private:
    rt::ReentrantList<Call> calls_;
};

}  // namespace korvale
