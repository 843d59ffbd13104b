/*
 * Draws a pie slice from curves of at most an eighth of a circle each; shares from 1 on give a
 * full circle, those up to 0 nothing.
 */
#include "ui/image/Sector.h"

#include <cmath>
#include <numbers>

namespace korvale {

void drawSector(rt::Shape& shape, rt::Point middle, float radius, double share, rt::Colour colour) {
    if (share <= 0) return;
    if (share >= 1) return shape.circle(middle, radius, colour);
    constexpr double turn = 2 * std::numbers::pi;
    const auto at = [&](double angle, double distance) {
        return rt::Point{middle.x + float(std::sin(angle) * distance), middle.y - float(std::cos(angle) * distance)};
    };
    // A share of 0.3 gives ceil(2.4) = 3 curves of 36 degrees.
    const int parts = int(std::ceil(share * 8));
    const double step = share * turn / parts;
    shape.beginFill(colour);
    shape.moveTo(middle);
    shape.lineTo(at(0, radius));
    // Each control point lies where the tangents at both ends of the curve meet.
    for (int i = 1; i <= parts; ++i)
        shape.curveTo(at((i - 0.5) * step, radius / std::cos(step / 2)), at(i * step, radius));
    shape.lineTo(middle);
    shape.endFill();
}

}  // namespace korvale
