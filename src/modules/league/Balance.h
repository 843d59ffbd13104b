#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace korvale {

// Returns the tilt of the balance in degrees, positive if the right club is stronger. At least 2 and at most 7 degrees
// unless the clubs are equal.
inline float leanOf(std::int32_t left, std::int32_t right) {
    constexpr double tiltFactor = 120, minTilt = 2, maxTilt = 7;
    const double both = double(left) + right, lead = double(right) - left;
    if (lead == 0 || both <= 0) return 0;
    return float(std::copysign(std::clamp(std::abs(tiltFactor * lead / both), minTilt, maxTilt), lead));
}

}  // namespace korvale
