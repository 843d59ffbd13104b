#pragma once

#include <cstdint>

namespace korvale {

inline constexpr int stadiumCount = 7, grassPatterns = 10;

// The colours of a club, as its people wear and wave them.
struct ClubColours {
    std::uint32_t first, second;
};

// A stadium, and in whose colours its people have come.
struct Stadium {
    int index = 0;    // of its stands, 0 to 6
    int pattern = 1;  // of the mown grass, 1 to 10
    ClubColours home{0x2F6FE0, 0xFFFFFF}, away{0xC9303E, 0xFFFFFF};
};

}  // namespace korvale
