#pragma once

#include "runtime/display/Geometry.h"

#include <span>

namespace korvale::tarn::TriangleUtils {

// Whether a point, downward, lies on one of the quads. Their corners follow each other in fours, upward.
bool check(std::span<const rt::Point> corners, rt::Point point);

}  // namespace korvale::tarn::TriangleUtils
