#pragma once

#include "render3d/Sketch.h"
#include "render3d/stadium/Stadium.h"

namespace korvale {

Sketch paintCrowd(const Stadium& stadium);      // from the front
Sketch paintNearCrowd(const Stadium& stadium);  // from above, out of focus

}  // namespace korvale
