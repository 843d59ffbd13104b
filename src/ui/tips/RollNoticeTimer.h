#pragma once

#include "runtime/base/Scope.h"

#include <cstddef>
#include <functional>
#include <string>

namespace korvale {

// Hands the game's own announcements to the notice line, one after another for as long as it lives: the first after
// a minute, the others half an hour apart.
class RollNoticeTimer {
public:
    explicit RollNoticeTimer(std::function<void(const std::string& markup)> show);

private:
    void next();

    std::function<void(const std::string&)> show_;
    std::size_t index_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
