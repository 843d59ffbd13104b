#pragma once

#include "runtime/display/Colour.h"

#include <memory>

namespace korvale {

// Returns a greyscale filter. `strength` below 1 darkens; `offset`, from 0 to 255, lightens.
inline std::shared_ptr<const rt::ColourMatrix> greyFilter(float strength = 1, float offset = 0) {
    const float r = 0.3086f * strength, g = 0.6094f * strength, b = 0.0820f * strength;
    return std::make_shared<rt::ColourMatrix>(
        rt::ColourMatrix{r, g, b, 0, offset, r, g, b, 0, offset, r, g, b, 0, offset, 0, 0, 0, 1, 0});
}

}  // namespace korvale
