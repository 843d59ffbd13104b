#pragma once

#include "runtime/display/Geometry.h"

#include <string_view>

namespace rt {

// A length relative to a resizable area: a fraction of its width, a fraction of its height, and a constant.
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

// The whole area.
inline constexpr Place wholePlace{{}, {}, {1, 0, 0}, {0, 1, 0}};

// Parses "W-42", "H/2+8", "(W-16)*0.5", where W and H are the width and height of `space`. Throws std::runtime_error if
// the text is invalid.
Length readLength(std::string_view text, const Place& space = wholePlace);

}  // namespace rt
