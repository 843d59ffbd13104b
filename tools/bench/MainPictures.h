#pragma once

#include "runtime/display/Colour.h"
#include "runtime/display/Image.h"

#include <array>
#include <cmath>
#include <vector>

namespace korvale::bench {

// A picture as it stands on the screen.
struct Shown {
    rt::ImageRegion image;
    rt::Matrix matrix;  // from the picture's pixels to those of the screen
    std::array<float, 4> factor{};
};

// All pictures of the main screen in their order, but letters.
std::vector<Shown> mainPictures();

// They sway, so that each frame is another one.
inline rt::Matrix swayed(const Shown& picture, float time) {
    return rt::Matrix::translation(4 * std::sin(time), 0) * picture.matrix;
}

}  // namespace korvale::bench
