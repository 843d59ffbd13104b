#pragma once

#include "render3d/captain/Skin.h"

namespace korvale::captain {

void addShadows(SkinBuilder& builder);  // first of all: the others are drawn over them
void addParts(SkinBuilder& builder);    // all that is stretched over rings, with the ball
void addFingers(SkinBuilder& builder);

}  // namespace korvale::captain
