#pragma once

#include <algorithm>
#include <string>

#include <fmt/format.h>

namespace korvale {

// All screens are laid out for this size; the layers scale it to the picture.
namespace design {
inline constexpr float width = 1280, height = 720;
}

// How the layers show the design on a picture of a given size.
struct LayerFit {
    float scaleX, scaleY;
    float offsetY = 0;
};

// A picture's width over its height, as screens are told apart by it.
inline std::string ratioText(int width, int height) {
    return fmt::format("{:.2f}", double(width) / std::max(1, height));
}

// A picture of about 16:9 is filled. Others keep the proportions: taller ones centre the design, on wider ones
// it stands at the left.
inline LayerFit fitLayers(int width, int height) {
    const float x = float(width) / design::width, y = float(height) / design::height;
    if (ratioText(width, height) == "1.78") return {x, y};
    const float scale = std::min(x, y);
    return {scale, scale, y > x ? (float(height) - design::height * x) / 2 : 0};
}

}  // namespace korvale
