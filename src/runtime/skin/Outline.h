#pragma once

#include "runtime/display/Colour.h"
#include "runtime/display/Geometry.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

// Areas that are cut to each other before they are drawn, so that stripes and rings end at the round corner of
// their plate without a mask.
namespace rt {

// A corner of a convex area. `seen` says whether the edge to the next corner is one that is seen; the others join
// two pieces of one area.
struct Corner {
    Point at;
    bool seen = true;
};
using Outline = std::vector<Corner>;

Outline outlineOf(std::span<const Point> points);
Outline roundedOutline(const Rect& area, const std::array<float, 4>& corners);
// The area inside both; both must be convex.
Outline cut(const Outline& area, const Outline& by);

// A line along the points, as pieces; `closed` joins its end to its beginning.
std::vector<Outline> lineOutlines(std::span<const Point> points, float width, bool closed);
std::vector<Point> ellipsePoints(const Rect& area);

struct Triangles {
    std::vector<Point> points;
    std::vector<std::uint8_t> edges;  // as Painter::triangles wants them
    Colour colour;

    void add(const Outline& area);
};

}  // namespace rt
