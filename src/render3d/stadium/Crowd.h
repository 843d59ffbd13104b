#pragma once

#include "render3d/Sketch.h"
#include "render3d/stadium/Grain.h"
#include "render3d/stadium/Stadium.h"

namespace korvale {

// What somebody in the crowd wears who wears no club's colours, and his skin.
std::uint32_t crowdCoat(Grain& grain);
std::uint32_t crowdSkin(Grain& grain);

Sketch paintCrowd(const Stadium& stadium);  // from afar

}  // namespace korvale
