#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace korvale::captain {

// A text rendered for printing on a shirt.
struct Lettering {
    int width = 0, height = 0;  // in pixels, without a margin
    std::vector<std::uint8_t> alpha;

    float aspect() const { return height > 0 ? float(width) / float(height) : 0; }
    // The coverage at a point, from 0, 0 (upper left corner) to 1, 1.
    float at(float x, float y) const;
};

// Uses the text engine, so call it on the frame thread only.
Lettering letter(std::string_view text);

}  // namespace korvale::captain
