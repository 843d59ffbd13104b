#pragma once

#include "runtime/base/Scope.h"

#include <cstddef>

namespace korvale {

// Shows the game's own announcements on the notice line, in turn: the first after a minute, then one every half an
// hour.
class RollNoticeTimer {
public:
    RollNoticeTimer();

private:
    void next();

    std::size_t index_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
