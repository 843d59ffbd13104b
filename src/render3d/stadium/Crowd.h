#pragma once

#include "render3d/Pixmap.h"
#include "render3d/stadium/Stadium.h"
#include "render3d/stadium/XorShift.h"

namespace korvale {

// Random colours for the clothes of neutral spectators, and for the skin of all.
std::uint32_t crowdCoat(XorShift& grain);
std::uint32_t crowdSkin(XorShift& grain);

Pixmap paintCrowd(const Stadium& stadium);  // texture for the distant view

}  // namespace korvale
