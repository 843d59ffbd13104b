#pragma once

#include "runtime/display/Shape.h"

namespace korvale {

// Draws a sector of a circle, clockwise from the top. `share` is its fraction of the circle.
void drawSector(rt::Shape& shape, rt::Point middle, float radius, double share, rt::Colour colour);

}  // namespace korvale
