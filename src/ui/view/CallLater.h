#pragma once

#include "runtime/Frames.h"

#include <functional>
#include <utility>

namespace korvale {

// A call that waits for the next frame: several changes then cost one refresh. A new call takes the place of the
// one that waits, and none comes after its owner has gone.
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
