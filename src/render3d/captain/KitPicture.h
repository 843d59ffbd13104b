#pragma once

#include "render3d/Pixmap.h"
#include "render3d/captain/Lettering.h"
#include "render3d/figure/Kit.h"

#include <array>

namespace korvale::captain {

struct Outfit {
    Kit kit;
    Lettering number, name;
};

// The texture of the captain, with its smaller mip levels.
using KitPicture = std::array<Pixmap, 3>;
KitPicture paint(const Outfit& outfit);

}  // namespace korvale::captain
