#pragma once

#include "runtime/base/Numbers.h"

namespace korvale {

// Converts a fraction to whole percents. The offset corrects rounding errors: 0.29 * 100 is slightly less than 29.
inline std::int32_t wholePercents(double fraction) {
    return rt::saturateToInt(fraction * 100 + 1e-6);
}

}  // namespace korvale
