#pragma once

#include "runtime/Frames.h"

#include <functional>
#include <utility>

namespace korvale {

// Delays a call to the next frame, so that several changes cause only one refresh. A new call replaces the pending one,
// which is also cancelled when its owner is destroyed.
class CallLater {
public:
    void callLater(std::function<void()> call) {
        cancelCall();
        rt::frames().next(scheduled_, std::move(call));
    }
    void cancelCall() { scheduled_.end(); }

private:
    rt::Scope scheduled_;
};

}  // namespace korvale
