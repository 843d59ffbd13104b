#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace korvale {

// How far a balance leans to the stronger of two clubs, in degrees: to the right one if above 0. A small lead is seen
// as well, and a large one doesn't overturn it.
inline float leanOf(std::int32_t left, std::int32_t right) {
    constexpr double whole = 120, least = 2, most = 7;
    const double both = double(left) + right, lead = double(right) - left;
    if (lead == 0 || both <= 0) return 0;
    return float(std::copysign(std::clamp(std::abs(whole * lead / both), least, most), lead));
}

}  // namespace korvale
