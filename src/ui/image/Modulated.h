#pragma once

#include "runtime/display/Colour.h"

#include <cstdint>

namespace korvale {

// Gives a white picture a colour; what is darker in it becomes a shade of that.
inline rt::ColourTransform modulated(std::uint32_t rgb, float alpha = 1) {
    const rt::Colour colour{rgb};
    return {{colour.red(), colour.green(), colour.blue(), alpha}, {}};
}

}  // namespace korvale
