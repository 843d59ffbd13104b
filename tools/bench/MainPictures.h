#pragma once

#include "runtime/display/Colour.h"
#include "runtime/display/Image.h"

#include <array>
#include <cmath>
#include <vector>

namespace korvale::bench {

// An image and its position on the screen.
struct Shown {
    rt::ImageRegion image;
    rt::Matrix matrix;  // from image pixels to screen pixels
    std::array<float, 4> factor{};
};

// Returns all images of the main screen except glyphs, in drawing order.
std::vector<Shown> mainPictures();

// Moves the image a little, so that each frame differs.
inline rt::Matrix swayed(const Shown& picture, float time) {
    return rt::Matrix::translation(4 * std::sin(time), 0) * picture.matrix;
}

}  // namespace korvale::bench
