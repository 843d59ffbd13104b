#pragma once

#include "runtime/base/Numbers.h"

#include <algorithm>

namespace korvale {

// Truncates a value to show it. The offset corrects rounding errors: 0.29 * 100 is slightly less than 29.
inline std::int32_t wholeValue(double value) {
    return rt::saturateToInt(value + 1e-6);
}

// Converts a fraction to whole percents.
inline std::int32_t wholePercents(double fraction) {
    return wholeValue(fraction * 100);
}

// Returns the progress to a goal, from 0 to 1. A goal of 0 is always reached.
inline double fractionOf(double reached, double goal) {
    return goal > 0 ? std::clamp(reached / goal, 0., 1.) : 1;
}

}  // namespace korvale
