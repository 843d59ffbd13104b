#pragma once

#include "render3d/captain/Skin.h"

namespace korvale::captain {

// Adds the hair: a shell over the head, combed outwards from the whorl.
void addHair(SkinBuilder& builder);

}  // namespace korvale::captain
