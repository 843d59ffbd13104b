#pragma once

#include <cstdint>

namespace korvale {

inline constexpr int stadiumCount = 7, grassPatterns = 10;

// The colours of a club's fans and flags.
struct ClubColours {
    std::uint32_t first, second;
};

// A stadium, and the colours of both clubs' fans.
struct Stadium {
    int index = 0;    // stands, 0 to 6
    int pattern = 1;  // mowing pattern, 1 to 10
    ClubColours home{0x2F6FE0, 0xFFFFFF}, away{0xC9303E, 0xFFFFFF};
};

}  // namespace korvale
