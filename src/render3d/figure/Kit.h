#pragma once

#include "render3d/Pixmap.h"

#include <cstdint>

namespace korvale {

// The kit of a figure and its looks. Colours are 0xRRGGBB.
struct Kit {
    enum Pattern { Trim = 1, Stripes, Hoops, Sash, Halves };
    enum Hair { Bald, ShortHair, FullHair };

    std::uint32_t shirt = 0x2F6FE0, stripe = 0xFFFFFF, shorts = 0xFFFFFF, socks = 0x2F6FE0, number = 0xFFFFFF;
    int pattern = Trim;
    std::uint32_t boots = 0xE8E8E8;
    std::uint32_t skin = 0xEDD5BC, hair = 0;
    int hairStyle = ShortHair;
    int shirtNumber = 0;
    bool keeper = false;
    friend bool operator==(const Kit&, const Kit&) = default;
};

inline constexpr int kitSize = 128;

// Paint the textures of a figure.
Pixmap paintKit(const Kit& kit);
Pixmap paintHair(const Kit& kit);

}  // namespace korvale
