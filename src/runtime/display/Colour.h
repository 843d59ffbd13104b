#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

namespace rt {

// A colour as 0xRRGGBB, with separate opacity.
struct Colour {
    std::uint32_t rgb = 0;
    float alpha = 1;

    float red() const { return float(rgb >> 16 & 255) / 255; }
    float green() const { return float(rgb >> 8 & 255) / 255; }
    float blue() const { return float(rgb & 255) / 255; }
    friend bool operator==(const Colour&, const Colour&) = default;
};

// Factors, then offsets (in units of 1/255), for red, green, blue and alpha.
struct ColourTransform {
    std::array<float, 4> factor{1, 1, 1, 1};
    std::array<float, 4> offset{0, 0, 0, 0};

    // Applies `inner` first, then this.
    ColourTransform operator*(const ColourTransform& inner) const {
        ColourTransform out;
        for (std::size_t i = 0; i < 4; ++i) {
            out.factor[i] = factor[i] * inner.factor[i];
            out.offset[i] = factor[i] * inner.offset[i] + offset[i];
        }
        return out;
    }
    // Replaces the colour but keeps the alpha.
    static ColourTransform tint(std::uint32_t rgb) {
        return {{0, 0, 0, 1}, {float(rgb >> 16 & 255), float(rgb >> 8 & 255), float(rgb & 255), 0}};
    }
    static ColourTransform multiply(float k) { return {{k, k, k, 1}, {}}; }
    static ColourTransform lighten(float by) { return {{1, 1, 1, 1}, {by, by, by, 0}}; }
    friend bool operator==(const ColourTransform&, const ColourTransform&) = default;
};

// Rows for the new red, green, blue and alpha. Columns: the old ones, and an offset in units of 1/255.
using ColourMatrix = std::array<float, 20>;

}  // namespace rt
