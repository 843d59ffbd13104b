#pragma once

#include "runtime/display/Colour.h"

#include <cstdint>

namespace korvale {

// Returns the colour transform that tints a white image; grey pixels become darker shades of `rgb`.
inline rt::ColourTransform modulated(std::uint32_t rgb, float alpha = 1) {
    const rt::Colour colour{rgb};
    return {{colour.red(), colour.green(), colour.blue(), alpha}, {}};
}

}  // namespace korvale
