/*
 * Collects filled areas in local coordinates and hands them to the painter in the order they were
 * added. Boxes are kept as given. Outlines gather in outlines_ and become triangles in endFill(),
 * so until then they are neither drawn nor hit. Each new part also widens bounds_, which the hit
 * test uses as a quick first check.
 */
#include "runtime/display/Shape.h"

#include <cmath>

namespace rt {
namespace {

// Twice the signed area of the triangle, so the sign tells on which side of the line a-b the point
// c lies. (0,0), (1,0), (0,1) gives 1; swapping two points gives -1.
float cross(Point a, Point b, Point c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

// Accepts both windings, because triangles keep the winding of their outline. Points on an edge
// count as inside, so there is no gap between neighbouring triangles.
bool inTriangle(Point p, Point a, Point b, Point c) {
    const float u = cross(a, b, p), v = cross(b, c, p), w = cross(c, a, p);
    return (u >= 0 && v >= 0 && w >= 0) || (u <= 0 && v <= 0 && w <= 0);
}

// Triangulates a simple outline by ear clipping. Only outer edges are smoothed; inner ones would show as seams.
void triangulate(const std::vector<Point>& outline, std::vector<Point>& triangles, std::vector<std::uint8_t>& edges) {
    // Holds indices rather than points, because isOuter() needs each corner's place in the
    // outline.
    std::vector<std::size_t> remaining;
    float area = 0;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Point a = outline[i], b = outline[(i + 1) % outline.size()];
        if (a == b) continue;
        area += a.x * b.y - b.x * a.y;
        remaining.push_back(i);
    }
    // The sign of the area gives the winding. Multiplied by it, the cross product of a convex
    // corner is positive in either direction.
    const float side = area < 0 ? -1.f : 1.f;
    const auto isOuter = [&](std::size_t i, std::size_t j) {
        for (std::size_t k = i;; k = (k + 1) % outline.size()) {  // skips duplicate points
            const std::size_t next = (k + 1) % outline.size();
            if (next == j) return true;
            if (!(outline[next] == outline[i])) return false;
            if (next == i) return false;
        }
    };
    const auto isEar = [&](std::size_t at) {
        const std::size_t n = remaining.size();
        const Point a = outline[remaining[(at + n - 1) % n]], b = outline[remaining[at]],
                    c = outline[remaining[(at + 1) % n]];
        if (cross(a, b, c) * side <= 0) return false;
        // No other corner may lie in the ear. The last step reaches a itself, which the comparison
        // skips, like other corners at the position of a or c.
        for (std::size_t k = 2; k < n; ++k) {
            const Point p = outline[remaining[(at + k) % n]];
            if (!(p == a) && !(p == c) && inTriangle(p, a, b, c)) return false;
        }
        return true;
    };
    // Each pass cuts off one corner, so n corners give n - 2 triangles.
    while (remaining.size() >= 3) {
        std::size_t at = 0;
        while (at < remaining.size() && !isEar(at)) ++at;
        if (at == remaining.size())
            at = 0;  // self-intersecting or degenerate: remove any corner, so that the loop ends
        const std::size_t n = remaining.size(), a = remaining[(at + n - 1) % n], b = remaining[at],
                          c = remaining[(at + 1) % n];
        // A convex square 0, 1, 2, 3 first gives the triangle 3, 0, 1 with edge bits 1 + 2 = 3, as
        // 1 to 3 is a diagonal. Then 3, 1, 2 gives 2 + 4 = 6.
        triangles.insert(triangles.end(), {outline[a], outline[b], outline[c]});
        edges.push_back(
            static_cast<std::uint8_t>((isOuter(a, b) ? 1 : 0) | (isOuter(b, c) ? 2 : 0) | (isOuter(c, a) ? 4 : 0)));
        remaining.erase(remaining.begin() + static_cast<std::ptrdiff_t>(at));
    }
}

}  // namespace

void Shape::include(const Rect& area) {
    bounds_ = bounds_.united(area);
    invalidate();
}

// Also drops outlines that endFill() hasn't drawn yet. The fill colour stays.
void Shape::clear() {
    parts_.clear();
    outlines_.clear();
    bounds_ = {};
    invalidate();
}

void Shape::box(const Box& box) {
    parts_.emplace_back(box);
    include(box.area);
}

void Shape::rect(const Rect& area, const Fill& fill, float corner) {
    box({area, fill, {corner, corner, corner, corner}, {0, 0}, 0});
}

void Shape::circle(Point middle, float radius, const Fill& fill) {
    rect({middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, fill, radius);
}

// The length is a divisor, so a line without length draws nothing. `across` is perpendicular to
// the line and half its width long: from (0,0) to (10,0) with width 4 it is (0,2), and the corners
// lie at y = 2 and y = -2.
void Shape::line(Point from, Point to, float width, Colour colour) {
    const float length = distance(from, to);
    if (length == 0) return;
    const Point across{(from.y - to.y) / length * width / 2, (to.x - from.x) / length * width / 2};
    polygon(std::array{from + across, to + across, to - across, from - across}, colour);
}

void Shape::polygon(std::span<const Point> points, Colour colour) {
    beginFill(colour);
    for (std::size_t i = 0; i < points.size(); ++i) i == 0 ? moveTo(points[i]) : lineTo(points[i]);
    endFill();
}

// Ends the previous path first, while fill_ still has its colour.
void Shape::beginFill(Colour colour) {
    endFill();
    fill_ = colour;
}

void Shape::moveTo(Point p) {
    outlines_.push_back({p});
}

// Without a moveTo(), the outline starts at (0,0).
void Shape::lineTo(Point p) {
    if (outlines_.empty()) moveTo({});
    outlines_.back().push_back(p);
}

void Shape::curveTo(Point control, Point end) {
    if (outlines_.empty()) moveTo({});
    const Point start = outlines_.back().back();
    const float bend = distance(start, control) + distance(control, end);
    // Longer curves get more steps, but only with the square root of their length: a length of 100
    // gives 15 steps, and from 1024 on it stays at 48.
    const int steps = std::clamp(static_cast<int>(std::sqrt(bend) * 1.5f), 4, 48);
    // Starts at 1 because the start point is already in the outline. The last step has t = 1 and
    // so lands on `end`.
    for (int i = 1; i <= steps; ++i) {
        const float t = float(i) / float(steps), s = 1 - t;
        outlines_.back().push_back(start * (s * s) + control * (2 * s * t) + end * (t * t));
    }
}

void Shape::endFill() {
    Path path{{}, {}, fill_};
    for (const auto& outline : outlines_) triangulate(outline, path.triangles, path.edges);
    outlines_.clear();
    // Outlines with fewer than three usable corners leave no triangles, and then no part is added
    // and the bounds stay as they are.
    if (path.triangles.empty()) return;
    Point min = path.triangles.front(), max = min;
    for (const Point p : path.triangles) {
        min = {std::min(min.x, p.x), std::min(min.y, p.y)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y)};
    }
    parts_.emplace_back(std::move(path));
    include({min.x, min.y, max.x - min.x, max.y - min.y});
}

// A box is hit in its whole rectangle, including the area outside its rounded corners, so a circle
// receives the pointer in its square. Paths are tested by their triangles.
bool Shape::containsLocal(Point own) const {
    if (!bounds_.contains(own)) return false;
    for (const auto& part : parts_) {
        if (const Box* box = std::get_if<Box>(&part)) {
            if (box->area.contains(own)) return true;
            continue;
        }
        const Path& path = std::get<Path>(part);
        for (std::size_t i = 0; i + 2 < path.triangles.size(); i += 3)
            if (inTriangle(own, path.triangles[i], path.triangles[i + 1], path.triangles[i + 2])) return true;
    }
    return false;
}

void Shape::paint(Painter& painter) {
    for (const auto& part : parts_) {
        if (const Box* box = std::get_if<Box>(&part)) {
            painter.box(*box);
        } else {
            const Path& path = std::get<Path>(part);
            painter.triangles(path.triangles, path.edges, path.colour);
        }
    }
}

}  // namespace rt
