#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

namespace korvale {

inline constexpr float twoPi = 2 * std::numbers::pi_v<float>;

// Smoothstep from 0 at `from` to 1 at `to`; `from` may be larger than `to`.
inline float smoothStep(float from, float to, float x) {
    const float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

// A bell curve with height 1 at 0.
inline float gaussian(float x, float width) {
    return std::exp(-x * x / (width * width));
}

}  // namespace korvale
