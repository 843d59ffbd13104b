/*
 * Tests a point against quads by splitting each into two triangles along the diagonal from its
 * second to its fourth corner.
 */
#include "tarnBones/TriangleUtils.h"

namespace korvale::tarn::TriangleUtils {
namespace {

bool isRight(rt::Point from, rt::Point to, rt::Point p) {
    return (from.x - p.x) * (to.y - p.y) - (to.x - p.x) * (from.y - p.y) < 0;
}

bool contains(rt::Point a, rt::Point b, rt::Point c, rt::Point p) {
    // Inside, the point is on the same side of all three edges, so either winding works. For (0,
    // 0), (4, 0), (0, 4) and the point (1, 1), all three results are false, hence equal.
    const bool side = isRight(a, b, p);
    return isRight(b, c, p) == side && isRight(c, a, p) == side;
}

}  // namespace

bool check(std::span<const rt::Point> corners, rt::Point point) {
    const rt::Point p{point.x, -point.y};
    // A remainder of fewer than four corners is ignored.
    for (; corners.size() >= 4; corners = corners.subspan(4)) {
        const rt::Point a = corners[0], b = corners[1], c = corners[2], d = corners[3];
        if (contains(a, d, b, p) || contains(b, c, d, p)) return true;
    }
    return false;
}

}  // namespace korvale::tarn::TriangleUtils
