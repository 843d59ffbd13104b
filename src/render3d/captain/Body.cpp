/*
 * Describes the captain's body as stacks of rings and tells where their surfaces lie. body() holds
 * a Surface for each part: an outline of rings with its offset, seam and flags. place() turns an
 * angle and a ring into a point, and distance() goes the other way, from a point to the ring at
 * its height. Together with middle() they swap the axes for the foot, so a change to that mapping
 * has to be made in all three.
 */
#include "render3d/captain/Body.h"

#include "render3d/Curves.h"
#include "render3d/figure/Tubes.h"

#include <algorithm>
#include <cmath>

namespace korvale::captain {

float Surface::turn(float column) const {
    const float even = seam + column;
    // The slope is 1 + .72 cos, so columns lie closest in front (.28 of the even spacing) and
    // widest behind (1.72). With a seam of 0, columns .25 to .75 cover just the turns from about
    // .365 to .635. The factor must stay below 1, or the columns would run backwards and fold the
    // surface.
    return crowded ? even + .72f / twoPi * std::sin(twoPi * even) : even;
}

glm::vec3 Surface::place(float turn, const Girth& ring) const {
    const float along = ring.depth * squared(std::cos(twoPi * turn), ring.squareness);
    const float left = aside + ring.width * squared(std::sin(twoPi * turn), ring.squareness);
    // The foot's rings stand upright: `height` is the way forward and `forward` the height above
    // the ground. `along` is added here, so turn 0 lies on top, while for other parts it is
    // subtracted and turn 0 lies behind.
    if (alongFoot) return {ring.height, ring.forward + along, left};
    return {ring.forward - along, ring.height, left};
}

glm::vec3 Surface::middle(const Girth& ring) const {
    if (alongFoot) return {ring.height, ring.forward, aside};
    return {ring.forward, ring.height, aside};
}

// Measures within the ring along the ray from its centre, not to the nearest point, so the result
// is an approximation wherever the ring isn't round or the part tapers.
float Surface::distance(const glm::vec3& point) const {
    const float height = alongFoot ? point.x : point.y;
    const Girth ring = outline.at(height);
    const float x = point.z - aside, z = (alongFoot ? point.y : point.x) - ring.forward;
    // Rings at closed ends have a width and depth of 0; the lower limits keep the divisions below
    // finite.
    const float away = std::hypot(x, z), width = std::max(ring.width, 1e-4f), depth = std::max(ring.depth, 1e-4f);
    // At the centre there is no direction to measure along, so the smaller half-axis stands for
    // the depth inside.
    float over = -std::min(width, depth);
    if (away > 1e-5f) {
        const float q = ring.squareness;
        // The root is 1 on the outline, so dividing `away` by it gives the outline's distance from
        // the centre in this direction. With a width of .1, a point .12 straight to the left gives
        // 1.2, hence .12 - .1 = .02 outside; at .08 it is -.02.
        over = away - away / std::pow(std::pow(std::abs(x) / width, q) + std::pow(std::abs(z) / depth, q), 1 / q);
    }
    // A ring at another height means that the point lies beyond the part's end, and the gap along
    // the axis counts too: .04 beside and .03 above make .05. Straight above the end, max() drops
    // the negative `over` and leaves just the gap.
    return height == ring.height ? over : std::hypot(std::max(over, 0.f), height - ring.height);
}

// The table is built on the first call and shared afterwards, so references into it stay valid.
const Body& body() {
    // Rows are height, width, depth, forward and squareness, with lengths in millimetres, while
    // the offset after them is in metres. A ring of 0, 0 closes a part to a point, as on top of
    // the head. Open ends reach into their neighbours so that no gap shows: the arm begins at
    // 1260, inside the sleeve, which ends at 1190. The ball's rings lie on a sphere of radius 110:
    // at height 4 the radius is √(110² - 106²) ≈ 29.4.
    static const Body all{
        .shirt = {{{846, 204, 163, -2, 2.3f},
                   {900, 193, 152, -3, 2.3f},
                   {980, 175, 130, -2, 2.3f},
                   {1070, 166, 121, 3, 2.3f},
                   {1170, 175, 126, 7, 2.3f},
                   {1280, 203, 137, 9, 2.3f},
                   {1360, 213, 134, 2, 2.3f},
                   {1420, 202, 118, -6, 2.2f},
                   {1452, 170, 104, -12, 2.1f},
                   {1476, 121, 90, -13},
                   {1502, 80, 80, -10}},
                  0,
                  .25f},
        .sleeve = {{{1434, 0, 0, -4},
                    {1426, 28, 32, -4},
                    {1409, 47, 53, -4},
                    {1375, 63, 70, -4},
                    {1320, 67, 75, -2},
                    {1240, 67, 75},
                    {1190, 70, 77}},
                   .198f,
                   .75f},
        .band = {{{1305, 72, 80, -2}, {1300, 75.5f, 83, -2}, {1262, 75.5f, 83}, {1257, 71, 78}}, .198f, .75f},
        .arm = {{{1260, 48, 52, -2},
                 {1200, 47, 52},
                 {1125, 40, 44, -4},
                 {1060, 42, 46, -2},
                 {980, 35, 38},
                 {925, 25.5f, 31},
                 {900, 23.5f, 30}},
                .198f,
                .75f},
        .palm = {{{900, 23.5f, 30},
                  {875, 21.5f, 34.5f, 1},
                  {845, 17.8f, 40.5f, 2, 2.3f},
                  {820, 14.2f, 43, 0, 2.5f},
                  {805, 11.8f, 40.5f, 0, 2.5f},
                  {796, 0, 0}},
                 .198f,
                 .75f},
        .shorts = {{{950, 66, 80, -8}, {900, 84, 106, -10}, {820, 101, 122, -6}, {720, 107, 126}, {610, 113, 132, 3}},
                   .096f,
                   .75f},
        .knee = {{{700, 78, 88, 2},
                  {600, 71, 80, 4},
                  {530, 59, 66, 4},
                  {490, 56, 64, 6},
                  {450, 55, 60, 2},
                  {410, 56, 60, -4}},
                 .092f,
                 .75f},
        .sock = {{{437, 59, 64},
                  {430, 63.5f, 68},
                  {400, 64, 70, -4},
                  {330, 64, 74, -9},
                  {250, 55, 64, -8},
                  {160, 43, 49, -8},
                  {100, 37.5f, 44, -7},
                  {60, 36, 46}},
                 .092f,
                 .75f},
        .collar = {{{128, 44.5f, 52, -8}, {105, 45, 54, -7}, {80, 43, 56, -3}, {55, 39, 54, 2}, {35, 30, 45, 4}},
                   .092f,
                   .75f},
        .boot = {{{-94, 0, 0, 44},
                  {-89, 22, 28, 44, 2.3f},
                  {-70, 36, 42, 45, 2.5f},
                  {-30, 41, 49, 51, 2.6f},
                  {20, 42, 47, 49, 2.6f},
                  {70, 46, 36, 38, 2.7f},
                  {130, 50, 28, 30, 2.7f},
                  {180, 44, 22, 25, 2.5f},
                  {207, 25, 14, 20, 2.2f},
                  {214, 0, 0, 17}},
                 .092f,
                 .5f,
                 true},
        .neck = {{{1460, 80, 76, -14}, {1500, 68, 69, -12}, {1550, 62, 66, -8}, {1595, 60, 61, 2}, {1640, 56, 50, 14}},
                 0,
                 .5f},
        .head = {{{1876, 0, 0, -12},
                  {1857, 58, 68, -11, 2.1f},
                  {1823, 90, 106, -8, 2.15f},
                  {1780, 105, 123, -5, 2.2f},
                  {1730, 109, 126, -1, 2.25f},
                  {1680, 108, 120, 6, 2.3f},
                  {1637, 100, 109, 13, 2.4f},
                  {1600, 86, 92, 25, 2.45f},
                  {1572, 65, 67, 39, 2.35f},
                  {1553, 40, 39, 52},
                  {1545, 0, 0, 58}},
                 0,
                 0,
                 false,
                 true},
        .ear = {{{1738, 0, 0, -10},
                 {1730, 11, 15, -10},
                 {1705, 16, 22, -9},
                 {1678, 13.5f, 18, -4},
                 {1660, 12, 14, 1},
                 {1650, 7, 8, 2},
                 {1647, 0, 0, 2}},
                .109f,
                .5f},
        .ball = {{{0, 0, 0},
                  {4, 29.4f, 29.4f},
                  {16, 57.1f, 57.1f},
                  {55, 95.3f, 95.3f},
                  {110, 110, 110},
                  {165, 95.3f, 95.3f},
                  {204, 57.1f, 57.1f},
                  {216, 29.4f, 29.4f},
                  {220, 0, 0}}},
    };
    return all;
}

}  // namespace korvale::captain
