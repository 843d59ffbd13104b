#pragma once

#include "render3d/Sketch.h"

namespace korvale {

Sketch paintGrass();
Sketch paintPattern(int pattern);  // over the whole of the ground: mowing, light, wear

}  // namespace korvale
