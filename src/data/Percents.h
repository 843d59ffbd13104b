#pragma once

#include "runtime/base/Numbers.h"

namespace korvale {

// Truncates a value to show it. The offset corrects rounding errors: 0.29 * 100 is slightly less than 29.
inline std::int32_t wholeValue(double value) {
    return rt::saturateToInt(value + 1e-6);
}

// Converts a fraction to whole percents.
inline std::int32_t wholePercents(double fraction) {
    return wholeValue(fraction * 100);
}

}  // namespace korvale
