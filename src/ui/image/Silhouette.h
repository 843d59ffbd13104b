#pragma once

#include "runtime/display/Colour.h"

namespace korvale {

// Turns the image of a player that the user doesn't own yet into a dark silhouette.
inline constexpr rt::ColourTransform silhouette{{0, 0, 0, 1}, {0x23, 0x41, 0x5B, 0}};

}  // namespace korvale
