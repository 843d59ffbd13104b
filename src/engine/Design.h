#pragma once

#include "runtime/display/Geometry.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>

namespace korvale {

// The size for which all screens are laid out; the layers scale it to the window.
namespace design {
inline constexpr float width = 1280, height = 720;
// An area that covers the whole window at every aspect ratio.
inline constexpr rt::Rect fullBleed{-width, -height, 3 * width, 3 * height};
}  // namespace design

// Scale and position at which the layers show the design.
struct LayerFit {
    rt::Point scale, offset;
};

// The aspect ratio, rounded for comparisons: "1.78".
inline std::string ratioText(int width, int height) {
    return fmt::format("{:.2f}", double(width) / std::max(1, height));
}

// At about 16:9 the design fills the window. Otherwise it keeps its proportions and is centred.
inline LayerFit fitLayers(int width, int height) {
    const rt::Point size{float(width), float(height)}, full{size.x / design::width, size.y / design::height};
    if (ratioText(width, height) == "1.78") return {full, {}};
    const float scale = std::min(full.x, full.y);
    return {{scale, scale}, (size - rt::Point{design::width, design::height} * scale) * 0.5f};
}

}  // namespace korvale
