#pragma once

#include "runtime/display/Colour.h"

namespace korvale {

// The colours of a footballer whom the player doesn't have yet: his shape in the dark.
inline constexpr rt::ColourTransform silhouette{{0, 0, 0, 1}, {0x23, 0x41, 0x5B, 0}};

}  // namespace korvale
