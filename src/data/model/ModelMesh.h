#pragma once

#include <cstdint>
#include <vector>

namespace korvale {

// Skinned vertices. Each has `slots` joints with weights; unused slots come last.
struct SkinnedSubGeometry {
    int slots = 0;
    std::vector<float> positions, uvs;  // three and two floats per vertex
    std::vector<std::uint32_t> indices;
    std::vector<std::uint32_t> joints;  // index × 3, the first shader register of the joint
    std::vector<float> weights;

    std::size_t vertexCount() const { return positions.size() / 3; }
};

// The meshes of a skinned model. A mesh with more joints than a shader has registers for is split into several,
// triangle by triangle.
class ModelMesh {
public:
    static constexpr std::size_t maxJoints = 32;

    void add(SkinnedSubGeometry geometry);
    const std::vector<SkinnedSubGeometry>& subMeshes() const { return subMeshes_; }

private:
    void split(const SkinnedSubGeometry& geometry);

    std::vector<SkinnedSubGeometry> subMeshes_;
};

}  // namespace korvale
