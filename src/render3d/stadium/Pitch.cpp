/*
 * Builds three meshes: the ground as one textured rectangle, the markings as flat strips and arcs,
 * and the frames of both goals as six-sided tubes. The markings are separate quads that may
 * overlap, and they lie at the same height 0 as the ground. The light on the goal frames is
 * computed here and stored in the colours of their vertices.
 */
#include "render3d/stadium/Pitch.h"

#include "data/match/Measures.h"

#include <glm/geometric.hpp>

#include <cmath>
#include <numbers>

namespace korvale {
namespace {

constexpr float halfTurn = std::numbers::pi_v<float>;

// A flat strip on the ground, from `from` to `to` (x and z).
void strip(Mesh& mesh, glm::vec2 from, glm::vec2 to, float width) {
    // `from` and `to` must differ, since a zero length has no direction. The ends are cut off
    // square at the two points, so callers lengthen strips that must fill a corner.
    const glm::vec2 way = glm::normalize(to - from) * (width / 2), aside{-way.y, way.x};
    const auto at = [](const glm::vec2& place) { return vertexAt(place.x, 0, place.y); };
    mesh.quad(at(from + aside), at(to + aside), at(to - aside), at(from - aside));
}

void arc(Mesh& mesh, glm::vec2 middle, float radius, float from, float to, float width) {
    // Steps of about .8 m plus ten, so that small arcs stay round: the centre circle gets 81, a
    // corner's quarter circle 11.
    const int steps = int(radius * std::abs(to - from) / .8f) + 10;
    const auto at = [&](float away, int step) {
        const float turn = std::lerp(from, to, float(step) / float(steps));
        return vertexAt(middle.x + away * std::cos(turn), 0, middle.y + away * std::sin(turn));
    };
    const float in = radius - width / 2, out = radius + width / 2;
    for (int i = 0; i < steps; ++i) mesh.quad(at(in, i), at(out, i), at(out, i + 1), at(in, i + 1));
}

}  // namespace

Mesh groundMesh() {
    constexpr float x = groundHalfLength, z = groundHalfWidth;
    Mesh mesh;
    // Texture row 0 lies at positive z, as paintLight() paints it.
    mesh.quad(vertexAt(-x, 0, z, 0, 0), vertexAt(x, 0, z, 1, 0), vertexAt(x, 0, -z, 1, 1), vertexAt(-x, 0, -z, 0, 1));
    return mesh;
}

Mesh lineMesh(float width) {
    constexpr float x = pitch::halfLength, z = pitch::halfWidth;
    Mesh mesh;
    const float over = width / 2;
    const auto box = [&](float side, float depth, float half) {
        // Half a line's width longer than the box is deep, to fill the corner with the front line.
        strip(mesh, {side * x, half}, {side * (x - depth) - side * over, half}, width);
        strip(mesh, {side * x, -half}, {side * (x - depth) - side * over, -half}, width);
        strip(mesh, {side * (x - depth), -half}, {side * (x - depth), half}, width);
    };
    for (const float side : {-1.f, 1.f}) {
        strip(mesh, {-x - over, side * z}, {x + over, side * z}, width);
        strip(mesh, {side * x, -z}, {side * x, z}, width);
        box(side, pitch::halfLength - pitch::areaLine, pitch::areaHalfWidth);
        box(side, 5.5f, 9.16f);
        // The front line of the area is 16.5 m from the goal line and so 5.5 m from the spot. The
        // circle of 9.15 m leaves the area about 53 degrees to either side of the middle.
        const float spot = x - 11, reach = std::acos(5.5f / 9.15f);
        arc(mesh, {side * spot, 0}, 9.15f, side > 0 ? halfTurn - reach : -reach, side > 0 ? halfTurn + reach : reach,
            width);
        // Width is twice the radius, so the inner edge falls on the centre and the ring becomes a
        // disc of .2 m radius.
        arc(mesh, {side * spot, 0}, .1f, 0, 2 * halfTurn, .2f);
        for (const float far : {-1.f, 1.f}) {
            // Chooses the quarter that faces the pitch: at positive x and z it runs from 180 to
            // 270 degrees, where both cosine and sine are negative.
            const float from = side > 0 ? (far > 0 ? halfTurn : halfTurn / 2) : (far > 0 ? -halfTurn / 2 : 0);
            arc(mesh, {side * x, far * z}, 1, from, from + halfTurn / 2, width);
        }
    }
    strip(mesh, {0, -z}, {0, z}, width);
    arc(mesh, {0, 0}, 9.15f, 0, 2 * halfTurn, width);
    arc(mesh, {0, 0}, .11f, 0, 2 * halfTurn, .22f);
    return mesh;
}

Mesh goalMesh() {
    // The axes lie one radius outside the opening, so the thickness of the frame doesn't narrow
    // it.
    constexpr float half = pitch::goalHalfWidth + .07f, top = pitch::goalHeight + .07f, radius = .07f;
    constexpr int sides = 6;
    Mesh mesh;
    const auto post = [&](glm::vec3 from, glm::vec3 to) {
        for (int i = 0; i < sides; ++i) {
            const auto rim = [&](const glm::vec3& p, int k) {
                const float turn = float(k) / sides * 2 * halfTurn, a = radius * std::cos(turn),
                            b = radius * std::sin(turn);
                // Posts keep their z and get a ring in x and z; the bar runs along z and gets one
                // in x and height.
                const bool upright = from.z == to.z;
                // The light comes from above and from the right.
                const float light = 0.84f + 0.16f * (upright ? std::cos(turn) : std::sin(turn));
                return vertexAt(p.x + a, -p.y + (upright ? 0 : b), p.z + (upright ? b : 0), 0, 0,
                                packColour(shaded(0xF4F7FA, light)));
            };
            mesh.quad(rim(from, i), rim(to, i), rim(to, i + 1), rim(from, i + 1));
        }
    };
    for (const float side : {-1.f, 1.f}) {
        const float x = side * pitch::halfLength;
        post({x, 0, -half}, {x, -top, -half});
        post({x, 0, half}, {x, -top, half});
        // Longer by a radius at both ends, so that the bar covers the tops of the posts.
        post({x, -top, -half - radius}, {x, -top, half + radius});
    }
    return mesh;
}

}  // namespace korvale
