#pragma once

#include "runtime/Frames.h"

#include <functional>
#include <utility>

namespace korvale {

// A call that waits for some time. A new one takes its place, and none comes after its owner has gone.
class DelayCall {
public:
    void callLater(rt::Nanos delay, std::function<void()> call) {
        cancelCall();
        rt::frames().after(scheduled_, delay, std::move(call));
    }
    void cancelCall() { scheduled_.end(); }

private:
    rt::Scope scheduled_;
};

}  // namespace korvale
