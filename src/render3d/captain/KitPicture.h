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

// The picture from which the captain's skin is stretched, with its smaller levels.
using KitPicture = std::array<Pixmap, 3>;
KitPicture paint(const Outfit& outfit);

}  // namespace korvale::captain
