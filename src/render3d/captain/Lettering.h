#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace korvale::captain {

// A word as it is printed on a shirt.
struct Lettering {
    int width = 0, height = 0;  // in pixels, without a margin
    std::vector<std::uint8_t> alpha;

    float aspect() const { return height > 0 ? float(width) / float(height) : 0; }
    // How much of it lies on a place, which counts from its upper left corner to 1, 1.
    float at(float x, float y) const;
};

// Letters of the text engine, so only for the frame thread.
Lettering letter(std::string_view text);

}  // namespace korvale::captain
