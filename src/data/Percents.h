#pragma once

#include "runtime/base/Numbers.h"

namespace korvale {

// A share in whole percents. Reckoned in binary, 0.29 * 100 is a little less than 29.
inline std::int32_t wholePercents(double share) {
    return rt::saturateToInt(share * 100 + 1e-6);
}

}  // namespace korvale
