#pragma once

#include "runtime/Frames.h"

#include <functional>
#include <utility>

namespace korvale {

// Delays a call. A new call replaces the pending one, which is also cancelled when its owner is destroyed.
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
