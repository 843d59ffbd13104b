#pragma once

#include "render3d/captain/Skin.h"

namespace korvale::captain {

// A shell over the head, combed outwards from the whorl.
void addHair(SkinBuilder& builder);

}  // namespace korvale::captain
