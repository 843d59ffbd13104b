#pragma once

#include "runtime/base/Scope.h"
#include "runtime/text/TextField.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace korvale {

// Rolls the number of a field to a new one, in half a second at most: a member beside the field.
class NumberRoll {
public:
    explicit NumberRoll(rt::TextField& field) : field_(field) {}

    void roll(std::int32_t from, std::int32_t to, std::function<void()> done = {});
    void stop();

    // What is shown on the way, one a frame.
    static std::vector<std::int32_t> steps(std::int32_t from, std::int32_t to);

private:
    void shake(float by);

    rt::TextField& field_;
    float shaken_ = 0;
    rt::Scope rolling_;
};

}  // namespace korvale
