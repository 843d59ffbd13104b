/*
 * Builds the nets of both goals and the texture for their mesh. For each goal weave() lays four
 * panels as grids: roof, back and two sides. The panels don't share vertices, because their
 * texture coordinates differ, so sew() runs after all are in place and gives the vertices that
 * meet at a seam one common direction of bulge.
 */
#include "render3d/stadium/Net.h"

#include "data/match/Measures.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace korvale {
namespace {

// A panel of the net. Corners are metres behind the goal line, above the ground and across the pitch.
struct Cloth {
    std::array<glm::vec3, 4> corners;  // in order
    std::array<glm::vec2, 4> spots;    // in metres
    glm::vec3 out;
    int columns, rows;  // from the first corner to the second, and to the fourth
};

void weave(IndexedMesh<NetVertex>& mesh, const Cloth& cloth, float side) {
    constexpr float cell = .28f;
    const auto between = [](const auto& corners, float u, float v) {
        return glm::mix(glm::mix(corners[0], corners[1], u), glm::mix(corners[3], corners[2], u), v);
    };
    const std::size_t first = mesh.vertices.size(), stride = std::size_t(cloth.columns) + 1;
    for (int row = 0; row <= cloth.rows; ++row)
        for (int column = 0; column <= cloth.columns; ++column) {
            const float u = float(column) / float(cloth.columns), v = float(row) / float(cloth.rows);
            const glm::vec3 at = between(cloth.corners, u, v);
            // Panels are described once, behind the goal line with height upwards; `side` mirrors
            // them to either end, and the height changes its sign for the scene.
            mesh.vertices.push_back({{side * (pitch::halfLength + at.x), -at.y, at.z},
                                     between(cloth.spots, u, v) / cell,
                                     {side * cloth.out.x, -cloth.out.y, cloth.out.z},
                                     std::min({1.f, at.x / .5f, std::max(.15f, at.y / .6f)})});
        }
    for (int row = 0; row < cloth.rows; ++row)
        for (int column = 0; column < cloth.columns; ++column) {
            const std::size_t a = first + std::size_t(row) * stride + std::size_t(column), below = a + stride;
            mesh.quad(a, a + 1, below + 1, below);
        }
}

// Gives coinciding vertices of different panels the same direction, so that the seams stay closed.
void sew(IndexedMesh<NetVertex>& mesh) {
    // A copy, because the directions are overwritten during the loop and later knots must still
    // add up the original ones. Each knot is compared with all 500, which is acceptable for a mesh
    // built in one go.
    const std::vector<NetVertex> loose = mesh.vertices;
    for (NetVertex& knot : mesh.vertices) {
        glm::vec3 outwards{};
        // Each knot finds itself too, so a vertex away from the seams keeps its own direction.
        for (const NetVertex& other : loose)
            if (glm::distance(knot.place, other.place) < .01f) outwards += other.outwards;
        knot.outwards = glm::normalize(outwards);
    }
}

}  // namespace

IndexedMesh<NetVertex> netMesh() {
    constexpr float half = pitch::goalHalfWidth, top = pitch::goalHeight, roof = pitch::netDepthAtBar,
                    foot = pitch::netDepthAtGround;
    // The back leans, so its texture is measured along the slope; with the plain height the cells
    // would look stretched.
    const float slope = std::hypot(foot - roof, top);
    IndexedMesh<NetVertex> mesh;
    for (const float side : {-1.f, 1.f}) {
        // Panels that meet need equal counts along the seam: 14 columns for roof and back, 4 steps
        // for roof and sides, 6 for back and sides. Otherwise their knots don't coincide and sew()
        // can't join them.
        weave(mesh,
              {{{{0, top, -half}, {0, top, half}, {roof, top, half}, {roof, top, -half}}},
               {{{0, -half}, {0, half}, {roof, half}, {roof, -half}}},
               {.2f, .98f, 0},
               14,
               4},
              side);
        weave(mesh,
              {{{{roof, top, -half}, {roof, top, half}, {foot, 0, half}, {foot, 0, -half}}},
               {{{0, -half}, {0, half}, {slope, half}, {slope, -half}}},
               {.92f, .39f, 0},
               14,
               6},
              side);
        for (const float across : {-1.f, 1.f})
            weave(mesh,
                  {{{{0, 0, across * half},
                     {foot, 0, across * half},
                     {roof, top, across * half},
                     {0, top, across * half}}},
                   {{{0, 0}, {foot, 0}, {roof, top}, {0, top}}},
                   {0, 0, across},
                   4,
                   6},
                  side);
    }
    sew(mesh);
    return mesh;
}

Pixmap paintNet() {
    constexpr int size = 32;
    Pixmap picture(size, size, 0xEAF2F7, .06f);
    // Cords on two edges are enough, as the repeated tile supplies the other two. The second
    // begins below the first, so the corner isn't painted twice.
    picture.fill({0, 0, size, 4}, 0xEAF2F7, .66f);
    picture.fill({0, 4, 4, size - 4}, 0xEAF2F7, .66f);
    return picture;
}

}  // namespace korvale
