#pragma once

#include "render3d/Pixmap.h"
#include "render3d/stadium/Stadium.h"

namespace korvale {

inline constexpr float brightestGrass = 2.1f;  // brightness that white represents in the light texture

Pixmap paintBlades();                       // a texture that repeats
Pixmap paintLight(const Stadium& stadium);  // floodlights, mowing pattern and wear of the whole ground

}  // namespace korvale
