#pragma once

#include "runtime/base/Scope.h"

#include <cstddef>

namespace korvale {

// Puts the game's own announcements on the notice line, one after another for as long as it lives: the first after a
// minute, the others half an hour apart.
class RollNoticeTimer {
public:
    RollNoticeTimer();

private:
    void next();

    std::size_t index_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
