#pragma once

#include "render3d/Pixmap.h"
#include "render3d/stadium/Stadium.h"
#include "render3d/stadium/XorShift.h"

namespace korvale {

// What somebody in the crowd wears who wears no club's colours, and his skin.
std::uint32_t crowdCoat(XorShift& grain);
std::uint32_t crowdSkin(XorShift& grain);

Pixmap paintCrowd(const Stadium& stadium);  // from afar

}  // namespace korvale
