#pragma once

#include "render3d/Sketch.h"
#include "render3d/stadium/Stadium.h"

namespace korvale {

inline constexpr float brightestGrass = 2.1f;  // what white stands for in the picture of the light

Sketch paintBlades();                       // comes again and again
Sketch paintLight(const Stadium& stadium);  // over the whole of the ground: lamps, mowing, wear

}  // namespace korvale
