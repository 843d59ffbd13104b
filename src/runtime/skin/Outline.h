#pragma once

#include "runtime/display/Colour.h"
#include "runtime/display/Geometry.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

// Clips areas before they are drawn, so that stripes and rings end at the rounded corners of their box without a mask.
namespace rt {

// A corner of a convex area. `outer`: the edge to the next corner is part of the visible outline, not a seam between
// two pieces.
struct Corner {
    Point at;
    bool outer = true;
};
using Outline = std::vector<Corner>;

Outline outlineOf(std::span<const Point> points);
Outline roundedOutline(const Rect& area, const std::array<float, 4>& corners);
// The intersection of two convex areas.
Outline cut(const Outline& area, const Outline& by);

// Returns the convex pieces of a line along the points. `closed` connects the last point with the first.
std::vector<Outline> lineOutlines(std::span<const Point> points, float width, bool closed);
std::vector<Point> ellipsePoints(const Rect& area);

struct Triangles {
    std::vector<Point> points;
    std::vector<std::uint8_t> edges;  // see Painter::triangles()
    Colour colour;

    void add(const Outline& area);
};

}  // namespace rt
