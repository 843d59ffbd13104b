#pragma once

#include <cstdint>

namespace korvale {

// Numbers that look drawn by chance and are always the same.
struct Grain {
    std::uint32_t state;
    float next() {
        state ^= state << 13, state ^= state >> 17, state ^= state << 5;
        return float(state & 0xFFFF) / 65536;
    }
};

}  // namespace korvale
