#pragma once

#include "runtime/base/Scope.h"
#include "runtime/text/TextField.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace korvale {

// Counts the number of a text field up or down to a new one, in half a second at most.
class NumberRoll {
public:
    explicit NumberRoll(rt::TextField& field) : field_(field) {}

    void roll(std::int32_t from, std::int32_t to, std::function<void()> done = {});
    void stop();

    // The numbers shown, one per frame.
    static std::vector<std::int32_t> steps(std::int32_t from, std::int32_t to);

private:
    void shake(float by);

    rt::TextField& field_;
    float shaken_ = 0;
    rt::Scope rolling_;
};

}  // namespace korvale
