/*
 * Builds shapes as outlines, clips them against each other and splits them into triangles. The
 * `outer` of a corner belongs to the edge from it to the next one, wrapping at the end; it tells
 * real borders from seams between pieces, and ends up as flags per triangle. As y points down,
 * clockwise outlines have a positive area.
 */
#include "runtime/skin/Outline.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace rt {
namespace {

// The number of segments for an arc that looks smooth, even at twice the design's size.
int arcSteps(float radius, float turn) {
    // The largest gap between a chord and its arc. At radius 10 it allows steps of 2 *
    // acos(0.994), about 0.219, so a quarter turn of 1.571 takes 8.
    constexpr float deviation = 0.06f;
    // Keeps the division from a radius of 0, and acos() from arguments below -1, which give NaN.
    if (radius <= deviation) return 1;
    return std::max(1, int(std::ceil(turn / (2 * std::acos(1 - deviation / radius)))));
}

// Positive if p lies to the right of the edge. For clockwise outlines that is inside.
float side(Point from, Point to, Point p) {
    return (to.x - from.x) * (p.y - from.y) - (to.y - from.y) * (p.x - from.x);
}

float doubleArea(const Outline& outline) {
    float sum = 0;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Point a = outline[i].at, b = outline[(i + 1) % outline.size()].at;
        sum += a.x * b.y - b.x * a.y;
    }
    return sum;
}

}  // namespace

Outline outlineOf(std::span<const Point> points) {
    Outline out;
    for (const Point p : points) out.push_back({p});
    return out;
}

Outline roundedOutline(const Rect& area, const std::array<float, 4>& corners) {
    constexpr float quarter = std::numbers::pi_v<float> / 2;
    // Keeps neighbouring arcs from overlapping: in 100x20, a radius of 30 becomes 10.
    const float maxRadius = std::min(area.width, area.height) / 2;
    const Point inward[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    const Point tips[] = {
        {area.x, area.y}, {area.right(), area.y}, {area.right(), area.bottom()}, {area.x, area.bottom()}};
    Outline out;
    for (std::size_t i = 0; i < 4; ++i) {
        const float radius = std::min(corners[i], maxRadius);
        if (radius <= 0) {
            out.push_back({tips[i]});
            continue;
        }
        const Point middle = tips[i] + inward[i] * radius;
        const int steps = arcSteps(radius, quarter);
        for (int step = 0; step <= steps; ++step) {
            // Corner 0 turns from 2 quarters, pointing left, to 3 quarters, pointing up. Both ends
            // are included, so an arc has steps + 1 points.
            const float angle = quarter * (float(i) + 2 + float(step) / float(steps));
            out.push_back({middle + Point{std::cos(angle), std::sin(angle)} * radius});
        }
    }
    return out;
}

// Cuts `area` along one edge of `by` after another and keeps the inner side, so `by` must be
// convex. It may run either way round, as `turn` flips the sign of side() for counterclockwise
// outlines.
Outline cut(const Outline& area, const Outline& by) {
    const float turn = doubleArea(by) < 0 ? -1.f : 1.f;
    Outline left = area;
    for (std::size_t i = 0; i < by.size() && !left.empty(); ++i) {
        const Point from = by[i].at, to = by[(i + 1) % by.size()].at;
        if (from == to) continue;
        Outline clipped;
        for (std::size_t k = 0; k < left.size(); ++k) {
            const Corner &a = left[k], &b = left[(k + 1) % left.size()];
            const float da = side(from, to, a.at) * turn, db = side(from, to, b.at) * turn;
            if (da >= 0) clipped.push_back(a);
            if ((da > 0 && db < 0) || (da < 0 && db > 0)) {
                // With da = 6 and db = -2, the crossing is 6/8 of the way from a to b.
                const Point crossing = a.at + (b.at - a.at) * (da / (da - db));
                // Leaving the clip area, the new edge runs along its border; entering, the old edge continues.
                clipped.push_back({crossing, da > 0 || a.outer});
            } else if (da == 0 && db < 0) {
                // a lies on the border and was just added, so it is back(); the edge that leaves
                // it now follows the border.
                clipped.back().outer = true;
            }
        }
        left = std::move(clipped);
    }
    if (left.size() < 3) left.clear();
    return left;
}

std::vector<Outline> lineOutlines(std::span<const Point> points, float width, bool closed) {
    std::vector<Outline> out;
    const std::size_t n = points.size();
    if (n < 2) return out;
    const auto directionOf = [&](std::size_t from, std::size_t to) {
        const Point direction = points[to % n] - points[from % n];
        const float length = std::hypot(direction.x, direction.y);
        return length > 0 ? direction * (1 / length) : Point{};
    };
    // The offset from a point to the edge of the line: perpendicular to the mean direction, longer at bends.
    const auto edgeOffset = [&](std::size_t i) {
        // Adding n before subtracting 1 keeps the unsigned index from wrapping at i = 0.
        const Point before = closed || i > 0 ? directionOf(i + n - 1, i) : directionOf(i, i + 1);
        const Point after = closed || i + 1 < n ? directionOf(i, i + 1) : before;
        const Point sum = before + after;
        const float length = std::hypot(sum.x, sum.y);
        // Where the line nearly turns back on itself, the bend would stick out without limit. This
        // threshold keeps the offset within 5 widths and avoids dividing by 0.
        if (length < 0.2f) return Point{-before.y, before.x} * (width / 2);
        // The offset is width / length long: half the width on a straight line, where `length` is
        // 2, and about 0.71 widths at a right angle.
        return Point{-sum.y, sum.x} * (width / (length * length));
    };
    const std::size_t pieces = closed ? n : n - 1;
    for (std::size_t i = 0; i < pieces; ++i) {
        const std::size_t next = (i + 1) % n;
        const Point a = points[i], b = points[next], ra = edgeOffset(i), rb = edgeOffset(next);
        const bool first = !closed && i == 0, last = !closed && i + 1 == pieces;
        // Neighbouring pieces use the same offset at their common point, so they meet without a
        // gap. Their short sides are outer only at the two ends of an open line.
        out.push_back({{a - ra, true}, {b - rb, last}, {b + rb, true}, {a + ra, first}});
    }
    return out;
}

std::vector<Point> ellipsePoints(const Rect& area) {
    constexpr float full = 2 * std::numbers::pi_v<float>;
    const int steps = arcSteps(std::max(area.width, area.height) / 2, full);
    std::vector<Point> out;
    // Stops short of the full turn, which would repeat the first point.
    for (int i = 0; i < steps; ++i) {
        const float angle = full * float(i) / float(steps);
        out.push_back(area.middle() + Point{std::cos(angle) * area.width / 2, std::sin(angle) * area.height / 2});
    }
    return out;
}

void Triangles::add(const Outline& area) {
    // A fan around corner 0, which suits convex outlines. Fewer than three corners add nothing.
    for (std::size_t i = 1; i + 1 < area.size(); ++i) {
        points.insert(points.end(), {area[0].at, area[i].at, area[i + 1].at});
        // 1 is the edge leaving corner 0, 2 the edge opposite it, 4 the edge back to it; diagonals
        // inside the fan get no flag. A square with four outer edges gives 3 and 6.
        const bool first = i == 1 && area[0].outer, last = i + 2 == area.size() && area[i + 1].outer;
        edges.push_back(std::uint8_t((first ? 1 : 0) | (area[i].outer ? 2 : 0) | (last ? 4 : 0)));
    }
}

}  // namespace rt
