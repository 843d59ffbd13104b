#pragma once

#include <cstdint>

namespace korvale {

inline constexpr int stadiumCount = 7, grassPatterns = 10;

// A stadium, and in whose colours its people have come.
struct Stadium {
    int index = 0;    // of its stands, 0 to 6
    int pattern = 1;  // of the mown grass, 1 to 10
    std::uint32_t home = 0x2F6FE0, away = 0xC9303E;
};

}  // namespace korvale
