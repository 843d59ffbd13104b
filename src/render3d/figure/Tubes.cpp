/*
 * Turns lists of rings into a textured, shaded triangle mesh. tube() places the vertices of each
 * ring with pointOf() and normalOf(), then joins neighbouring rings through triangle(), which
 * reads the stored normals to choose the winding. Vertices must therefore be added before their
 * triangles, and finish() comes last: it rescales the normals and moves the mesh out of the
 * builder.
 */
#include "render3d/figure/Tubes.h"

#include "data/match/Pose.h"
#include "render3d/figure/Kit.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace korvale {
namespace {

// Heights of the centres of the boot's rings, from heel to tip.
constexpr float footMiddles[]{.050f, .054f, .062f, .050f, .036f, .028f, .022f};

// `turn` runs from 0 to 1 around the ring. An ordinary part starts at its outer side and reaches
// the front at .25; for parts on the right `side` mirrors this, so a texture column falls on the
// matching spot of both limbs. Along the foot, turn 0 is the sole and .5 the top, and heights
// below the ground are cut to 0, which flattens the sole. Such a part can have at most seven
// rings, one for each entry of footMiddles.
glm::vec3 pointOf(const Part& part, const Ring& ring, std::size_t index, float turn) {
    const float angle = turn * 2 * std::numbers::pi_v<float>;
    const float c = squared(std::cos(angle), part.squareness), s = squared(std::sin(angle), part.squareness);
    const float side = part.left < 0 ? -1.f : 1.f;
    if (part.alongFoot) {
        const float up = footMiddles[index] - ring.depth * c;
        return {ring.height, std::max(up, 0.f), part.left + side * ring.width * s};
    }
    if (part.startsInside) return {part.forward - ring.depth * s, ring.height, -ring.width * c};
    return {ring.depth * s + part.forward, ring.height, part.left + side * (ring.width * c + ring.outwards)};
}

// The normal, computed from the neighbouring rings and columns.
glm::vec3 normalOf(const Part& part, std::span<const Ring> rings, std::size_t i, float turn) {
    // The first and last ring have a neighbour on one side only and use themselves for the other.
    const std::size_t before = i == 0 ? 0 : i - 1, after = std::min(i + 1, rings.size() - 1);
    // A ring that closes to a point has no direction around it, so it counts as at least 1 cm wide
    // and deep here.
    const Ring fat{rings[i].height, std::max(rings[i].width, 0.01f), std::max(rings[i].depth, 0.01f)};
    const glm::vec3 round = pointOf(part, fat, i, turn + 0.01f) - pointOf(part, fat, i, turn - 0.01f);
    const glm::vec3 along = pointOf(part, rings[after], after, turn) - pointOf(part, rings[before], before, turn);
    const glm::vec3 middle = part.alongFoot ? glm::vec3(rings[i].height, footMiddles[i], part.left)
                                            : glm::vec3(part.forward, rings[i].height, part.left);
    const glm::vec3 normal = glm::cross(round, along);
    // Mirrored parts and the different starting points reverse the cross product, so its sign is
    // set by comparison with the way out from the ring's middle.
    const float out = glm::dot(normal, pointOf(part, fat, i, turn) - middle) < 0 ? -1.f : 1.f;
    return normal * (out / std::max(glm::length(normal), 1e-9f));
}

}  // namespace

float squared(float value, float squareness) {
    return std::copysign(std::pow(std::abs(value), 2 / squareness), value);
}

void TubeBuilder::tube(const Part& part, std::span<const Ring> rings) {
    // One column more than sides: the last lies on the first but carries the other edge of the
    // texture area.
    const std::size_t first = mesh_.vertices.size(), columns = std::size_t(part.sides) + 1;
    // Texture rows follow the length along the tube, not the ring's number: with equal widths and
    // heights 0, .3 and .4, the middle ring lies at .75. The total must not be 0, as it divides
    // below.
    std::vector<float> lengths{0};
    for (std::size_t i = 1; i < rings.size(); ++i)
        lengths.push_back(lengths.back() + std::hypot(rings[i].height - rings[i - 1].height,
                                                      0.3f * (rings[i].width - rings[i - 1].width)));
    for (std::size_t i = 0; i < rings.size(); ++i)
        for (std::size_t k = 0; k < columns; ++k) {
            const float turn = float(k) / float(part.sides), along = lengths[i] / lengths.back();
            const glm::vec2 spot{std::lerp(part.firstColumn, part.lastColumn, turn),
                                 std::lerp(part.firstRow, part.lastRow, along)};
            add({pointOf(part, rings[i], i, turn), normalOf(part, rings, i, turn), spot / float(kitSize),
                 float(rings[i].bone < 0 ? part.bone : rings[i].bone)});
        }
    for (std::size_t i = 0; i + 1 < rings.size(); ++i)
        for (std::size_t k = 0; k + 1 < columns; ++k) {
            const std::size_t a = first + i * columns + k, b = a + columns;
            triangle(a, a + 1, b + 1);
            triangle(a, b + 1, b);
        }
}

void TubeBuilder::triangle(std::size_t a, std::size_t b, std::size_t c) {
    const auto &p = mesh_.vertices[a], &q = mesh_.vertices[b], &r = mesh_.vertices[c];
    const glm::vec3 normal = glm::cross(q.place - p.place, r.place - p.place);
    // Where a ring shrinks to a point, one of the quad's two triangles has no area and is dropped.
    if (glm::length(normal) < 1e-7f) return;
    // Forward, up and left form a left-handed system.
    if (glm::dot(normal, p.normal + q.normal + r.normal) > 0) std::swap(b, c);
    // Indices have 16 bits, so all tubes of one mesh together must keep to 65536 vertices.
    for (const std::size_t corner : {a, b, c}) mesh_.indices.push_back(std::uint16_t(corner));
}

// The length of a normal is the openness to the light, after scaling to the pitch.
FigureMesh TubeBuilder::finish(float (*openness)(const FigureVertex&)) {
    for (FigureVertex& v : mesh_.vertices) v.normal *= (openness ? openness(v) : 1) / figureScale;
    return std::move(mesh_);
}

}  // namespace korvale
