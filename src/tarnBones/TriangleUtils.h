#pragma once

#include "runtime/display/Geometry.h"

#include <span>

namespace korvale::tarn::TriangleUtils {

// Whether a point, y downward, lies in one of the quads. These are groups of four corners, y upward.
bool check(std::span<const rt::Point> corners, rt::Point point);

}  // namespace korvale::tarn::TriangleUtils
