#pragma once

#include "runtime/display/DisplayObject.h"
#include "runtime/display/Painter.h"

#include <span>
#include <variant>
#include <vector>

namespace rt {

// Vector graphics: boxes, and paths of straight lines and quadratic curves. Filled areas receive the pointer at any
// alpha.
class Shape final : public DisplayObject {
public:
    void clear();
    void box(const Box& box);
    void rect(const Rect& area, const Fill& fill, float corner = 0);
    void circle(Point middle, float radius, const Fill& fill);
    void line(Point from, Point to, float width, Colour colour);

    // Paths. endFill() closes and draws all outlines since beginFill(), each as an area of its own.
    void beginFill(Colour colour);
    void moveTo(Point p);
    void lineTo(Point p);
    void curveTo(Point control, Point end);
    void endFill();
    void polygon(std::span<const Point> points, Colour colour);

    Rect localBounds() const override { return bounds_; }

protected:
    void paint(Painter& painter) override;
    bool containsLocal(Point own) const override;

private:
    struct Path {
        std::vector<Point> triangles;
        std::vector<std::uint8_t> edges;
        Colour colour;
    };
    void include(const Rect& area);

    std::vector<std::variant<Box, Path>> parts_;
    std::vector<std::vector<Point>> outlines_;
    Colour fill_;
    Rect bounds_;
};

}  // namespace rt
