#pragma once

#include "render3d/Pixmap.h"
#include "render3d/stadium/Stadium.h"

namespace korvale {

inline constexpr float brightestGrass = 2.1f;  // what white stands for in the picture of the light

Pixmap paintBlades();                       // comes again and again
Pixmap paintLight(const Stadium& stadium);  // over the whole of the ground: lamps, mowing, wear

}  // namespace korvale
