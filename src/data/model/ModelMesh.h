#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

namespace rt {
class Image;
}

namespace korvale {

struct SkeletonClip;

// Skinned vertices. Each has `slots` joints with weights; unused slots come last.
struct SkinnedSubGeometry {
    int slots = 0;
    std::vector<float> positions, uvs;     // three and two floats per vertex
    std::vector<float> normals, tangents;  // three floats per vertex; tangents point along u
    std::vector<std::uint32_t> indices;
    std::vector<std::uint32_t> joints;  // index × 3, the first shader register of the joint
    std::vector<float> weights;

    std::size_t vertexCount() const { return positions.size() / 3; }
    void deriveNormals();  // computes normals and tangents from the triangles
};

// The meshes of a skinned model. A mesh with more joints than a shader has registers for is split into several,
// triangle by triangle.
class ModelMesh {
public:
    static constexpr std::size_t maxJoints = 32;

    std::shared_ptr<const rt::Image> material;     // null: none
    std::shared_ptr<const SkeletonClip> animator;  // the animation that it plays; null: none

    void add(SkinnedSubGeometry geometry);
    void remove(std::size_t index);  // the following ones move up
    const std::vector<SkinnedSubGeometry>& subMeshes() const { return subMeshes_; }

private:
    void append(SkinnedSubGeometry geometry);
    void split(const SkinnedSubGeometry& geometry);

    std::vector<SkinnedSubGeometry> subMeshes_;
};

}  // namespace korvale
