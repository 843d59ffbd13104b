/*
 * Collects the vertices and triangles of all parts into one skin. Each body vertex gets its
 * brightness while it is added, from simple shapes that stand for the body and from its normal.
 * Parts add their rows first and then join them with addGrid; mirror() copies a finished range to
 * the other side. captainSkin() runs all builders once and keeps the result.
 */
#include "render3d/captain/Skin.h"

#include "render3d/captain/Hair.h"
#include "render3d/captain/Parts.h"
#include "render3d/figure/Occluder.h"

#include <glm/geometric.hpp>

namespace korvale::captain {
namespace {

// Rounded segments that roughly fill the body in the pose of the mesh, with the limbs spread,
// since the shading is computed before any bone moves.
std::vector<Occluder> shadesOfAll() {
    std::vector<Occluder> all{{{0, 1.585f, 0}, {.045f, 1.59f, 0}, .062f}, {{0, 1.66f, 0}, {0, 1.76f, 0}, .1f}};
    const auto pair = [&](const glm::vec3& from, const glm::vec3& to, float radius) {
        constexpr glm::vec3 mirror{1, 1, -1};
        all.push_back({from, to, radius});
        all.push_back({from * mirror, to * mirror, radius});
    };
    const auto limb = [&](const glm::mat4& spread, float aside, float from, float to, float radius) {
        pair(glm::vec3(spread * glm::vec4(0, from, aside, 1)), glm::vec3(spread * glm::vec4(0, to, aside, 1)), radius);
    };
    pair({0, .95f, .04f}, {0, 1.35f, .05f}, .12f);
    limb(spreadArm(), .19f, 1.38f, 1.13f, .052f);
    limb(spreadArm(), .19f, 1.13f, .85f, .036f);
    limb(spreadLeg(), .092f, .86f, .66f, .075f);
    limb(spreadLeg(), .092f, .6f, .1f, .055f);
    return all;
}

}  // namespace

void SkinBuilder::add(const glm::vec3& place, const glm::vec3& normal, const glm::vec2& spot, const BoneWeights& hold,
                      float open) {
    static const std::vector<Occluder> shades = shadesOfAll();
    // The factors multiply, so the order of the shapes doesn't matter and the darkening of a hem
    // passed in `open` is kept.
    for (const Occluder& shade : shades) open *= shade.over(place, normal);
    open *= underSky(normal);
    addFree({place, normal, spot, float(hold.first), float(hold.second), hold.share, open});
}

void SkinBuilder::addGrid(std::size_t rows, std::size_t columns) {
    const auto& vertices = skin_.vertices;
    // The grid consists of the last rows * columns vertices, stored row by row.
    const std::size_t first = vertices.size() - rows * columns;
    const auto triangle = [&](std::size_t a, std::size_t b, std::size_t c) {
        const glm::vec3 &p = vertices[a].place, &q = vertices[b].place, &r = vertices[c].place;
        constexpr float nothing = 1e-9f;  // degenerate triangles at the pointed ends of parts
        if (glm::length(glm::cross(q - p, r - p)) < nothing) return;
        // Indices have 16 bits, so the whole skin must stay within 65536 vertices.
        for (const std::size_t corner : {a, b, c}) skin_.indices.push_back(std::uint16_t(corner));
    };
    for (std::size_t row = 0; row + 1 < rows; ++row)
        for (std::size_t column = 0; column + 1 < columns; ++column) {
            const std::size_t a = first + row * columns + column, below = a + columns;
            triangle(a, a + 1, below + 1);
            triangle(a, below + 1, below);
        }
}

void SkinBuilder::mirror(std::size_t firstVertex, std::size_t firstIndex) {
    // The sizes are taken before anything is appended, so that the loops don't run into their own
    // copies.
    const std::size_t vertices = skin_.vertices.size(), indices = skin_.indices.size();
    for (std::size_t i = firstVertex; i < vertices; ++i) {
        // A copy rather than a reference, because push_back may move the vertices in memory.
        SkinVertex v = skin_.vertices[i];
        v.place.z = -v.place.z, v.normal.z = -v.normal.z;
        // Bones in the middle, such as the chest, are returned unchanged, so both sleeves stay
        // attached to it.
        v.first = float(otherSide(Bone(int(v.first)))), v.second = float(otherSide(Bone(int(v.second))));
        skin_.vertices.push_back(v);
    }
    for (std::size_t i = firstIndex; i < indices; ++i)
        skin_.indices.push_back(std::uint16_t(skin_.indices[i] + vertices - firstVertex));
}

const Skin& captainSkin() {
    // Initialisation of a local static is thread-safe, so the first call may come from a
    // background thread while others wait for it.
    static const Skin skin = [] {
        SkinBuilder builder;
        addShadows(builder);
        addParts(builder);
        addFingers(builder);
        addHair(builder);
        return builder.finish();
    }();
    return skin;
}

}  // namespace korvale::captain
