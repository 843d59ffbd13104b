#pragma once

#include "runtime/display/Geometry.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>

namespace korvale {

// The size for which all screens are laid out; the layers scale it to the picture.
namespace design {
inline constexpr float width = 1280, height = 720;
// An area that reaches to the edges of every picture, whatever that shows beside the design.
inline constexpr rt::Rect fullBleed{-width, -height, 3 * width, 3 * height};
}  // namespace design

// The place and the scale at which the layers show the design.
struct LayerFit {
    rt::Point scale, offset;
};

// A picture's width over its height, as screens are told apart by it.
inline std::string ratioText(int width, int height) {
    return fmt::format("{:.2f}", double(width) / std::max(1, height));
}

// A picture of about 16:9 is filled. On others the design keeps its proportions and stands in the middle.
inline LayerFit fitLayers(int width, int height) {
    const rt::Point size{float(width), float(height)}, full{size.x / design::width, size.y / design::height};
    if (ratioText(width, height) == "1.78") return {full, {}};
    const float scale = std::min(full.x, full.y);
    return {{scale, scale}, (size - rt::Point{design::width, design::height} * scale) * 0.5f};
}

}  // namespace korvale
