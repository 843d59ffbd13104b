#pragma once

#include "runtime/display/Geometry.h"

#include <string_view>

namespace rt {

// A length on something that can be sized: a share of its width, a share of its height, and a constant.
struct Length {
    float width = 0, height = 0, constant = 0;

    float of(Point size) const { return width * size.x + height * size.y + constant; }
    friend Length operator+(Length a, Length b) {
        return {a.width + b.width, a.height + b.height, a.constant + b.constant};
    }
    friend Length operator-(Length a, Length b) { return a + b * -1; }
    friend Length operator*(Length a, float k) { return {a.width * k, a.height * k, a.constant * k}; }
};

struct Place {
    Length x, y, width, height;

    Rect of(Point size) const { return {x.of(size), y.of(size), width.of(size), height.of(size)}; }
};

// The whole of what is sized.
inline constexpr Place wholePlace{{}, {}, {1, 0, 0}, {0, 1, 0}};

// Reads "W-42", "H/2+8", "(W-16)*0.5"; W and H are the sides of `space`. Throws std::runtime_error.
Length readLength(std::string_view text, const Place& space = wholePlace);

}  // namespace rt
