#pragma once

#include "runtime/display/Shape.h"

namespace korvale {

// A circle's part, clockwise from the top.
void drawSector(rt::Shape& shape, rt::Point middle, float radius, double share, rt::Colour colour);

}  // namespace korvale
