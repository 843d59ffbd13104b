#pragma once

#include <cstdint>
#include <vector>

namespace korvale {

// Vertices that joints move: each has as many slots, filled from the first on.
struct SkinnedSubGeometry {
    int slots = 0;
    std::vector<float> positions, uvs;  // three and two a vertex
    std::vector<std::uint32_t> indices;
    std::vector<std::uint32_t> joints;  // three times the joint's number: its first register
    std::vector<float> weights;

    std::size_t vertexCount() const { return positions.size() / 3; }
};

// The parts of a skinned model, each moved by no more joints than a program has registers for: one that needs more is
// cut into pieces, triangle by triangle.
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
