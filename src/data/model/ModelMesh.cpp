/*
 * Collects the sub-meshes of a skinned model and derives their normals and tangents. add() hands a
 * mesh either straight to append() or to split(), which cuts it into pieces with their own
 * vertices and indices and appends each. Directions are computed in append(), after any splitting,
 * so neither the caller nor copy() has to supply them.
 */
#include "data/model/ModelMesh.h"

#include "runtime/base/Log.h"

#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

#include <map>
#include <set>
#include <span>
#include <utility>

namespace korvale {
namespace {

constexpr int maxSlots = 4;  // joints per vertex, for meshes that can be split

// The view points into the geometry and is valid only while its joints stay unchanged. With 4
// slots, vertex 2 has the entries 8 to 11.
std::span<const std::uint32_t> jointsOf(const SkinnedSubGeometry& geometry, std::uint32_t vertex) {
    const auto slots = std::size_t(geometry.slots);
    return std::span(geometry.joints).subspan(vertex * slots, slots);
}

// Both geometries must have the same number of slots, or the joints of later vertices would be
// misplaced.
void copy(const SkinnedSubGeometry& from, std::uint32_t vertex, SkinnedSubGeometry& to) {
    const auto append = [vertex](const auto& source, auto& target, std::size_t each) {
        const auto first = source.begin() + std::ptrdiff_t(vertex * each);
        target.insert(target.end(), first, first + std::ptrdiff_t(each));
    };
    append(from.positions, to.positions, 3);
    append(from.uvs, to.uvs, 2);
    append(from.joints, to.joints, std::size_t(from.slots));
    append(from.weights, to.weights, std::size_t(from.slots));
}

std::vector<float> normalized(const std::vector<glm::vec3>& directions) {
    std::vector<float> floats;
    for (glm::vec3 direction : directions) {
        // A zero sum, as from degenerate triangles, stays zero instead of becoming NaN.
        if (const float length = glm::length(direction); length > 0) direction /= length;
        floats.insert(floats.end(), {direction.x, direction.y, direction.z});
    }
    return floats;
}

}  // namespace

// Larger triangles count more.
void SkinnedSubGeometry::deriveNormals() {
    std::vector<glm::vec3> across(vertexCount()), along(vertexCount());
    const auto place = [&](std::uint32_t i) {
        return glm::vec3(positions[i * 3], positions[i * 3 + 1], positions[i * 3 + 2]);
    };
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        const std::uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
        const glm::vec3 ab = place(b) - place(a), ac = place(c) - place(a);
        const float vb = uvs[b * 2 + 1] - uvs[a * 2 + 1], vc = uvs[c * 2 + 1] - uvs[a * 2 + 1];
        const float ub = uvs[b * 2] - uvs[a * 2], uc = uvs[c * 2] - uvs[a * 2];
        // Solving the two edges for the u direction would divide by this determinant. Only its
        // sign is used, so a triangle without area in the texture causes no division by zero, and
        // mirrored textures still get tangents along u.
        const float mirrored = ub * vc - uc * vb < 0 ? -1.f : 1.f;
        for (const std::uint32_t vertex : {a, b, c}) {
            // The cross product is twice as long as the triangle's area, so summing it before
            // normalizing does the weighting.
            across[vertex] += glm::cross(ab, ac);
            along[vertex] += (ab * vc - ac * vb) * mirrored;
        }
    }
    normals = normalized(across);
    tangents = normalized(along);
}

void ModelMesh::append(SkinnedSubGeometry geometry) {
    geometry.deriveNormals();
    subMeshes_.push_back(std::move(geometry));
}

void ModelMesh::remove(std::size_t index) {
    if (index < subMeshes_.size()) subMeshes_.erase(subMeshes_.begin() + std::ptrdiff_t(index));
}

void ModelMesh::add(SkinnedSubGeometry geometry) {
    // Counts distinct joints over all vertices; the filler entries of unused slots count as well.
    const std::set<std::uint32_t> joints(geometry.joints.begin(), geometry.joints.end());
    if (joints.size() <= maxJoints || geometry.slots > maxSlots) return append(std::move(geometry));
    rt::logInfo("Mesh:::需要拆分");
    split(geometry);
}

void ModelMesh::split(const SkinnedSubGeometry& geometry) {
    SkinnedSubGeometry piece;
    std::map<std::uint32_t, std::uint32_t> places;  // from the vertices of the whole mesh to those of the piece
    std::set<std::uint32_t> joints;
    // Stores the piece, if it has triangles, and starts an empty one. The exchange leaves slots at
    // 0, so it is set again each time, including the first call before the loop.
    const auto close = [&] {
        if (!piece.indices.empty()) append(std::exchange(piece, {}));
        piece.slots = geometry.slots;
        places.clear();
        joints.clear();
    };
    close();
    for (std::size_t i = 0; i + 2 < geometry.indices.size(); i += 3) {
        const auto triangle = std::span(geometry.indices).subspan(i, 3);
        // Tries the triangle on a copy of the set, so that a piece is closed before any of its
        // vertices are added. With 30 joints in the piece and 3 new ones, 33 exceeds 32 and the
        // triangle opens the next piece. At 4 slots a triangle has at most 12 joints, so it always
        // fits into an empty one.
        std::set<std::uint32_t> with = joints;
        for (const std::uint32_t vertex : triangle) {
            const auto moving = jointsOf(geometry, vertex);
            with.insert(moving.begin(), moving.end());
        }
        if (with.size() > maxJoints) close();
        for (const std::uint32_t vertex : triangle) {
            // The vertex count before copying is the new vertex's index; a vertex that the piece
            // already has is reused.
            const auto [place, isNew] = places.try_emplace(vertex, std::uint32_t(piece.vertexCount()));
            if (isNew) copy(geometry, vertex, piece);
            piece.indices.push_back(place->second);
            // `with` can't be taken over here, since after close() it still holds the joints of
            // the finished piece.
            for (const std::uint32_t joint : jointsOf(geometry, vertex)) joints.insert(joint);
        }
    }
    close();
}

}  // namespace korvale
