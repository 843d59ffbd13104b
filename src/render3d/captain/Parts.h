#pragma once

#include "render3d/captain/Skin.h"

namespace korvale::captain {

void addShadows(SkinBuilder& builder);  // call it first, since the other parts are drawn over the shadows
void addParts(SkinBuilder& builder);    // all parts made of rings, and the ball
void addFingers(SkinBuilder& builder);

}  // namespace korvale::captain
