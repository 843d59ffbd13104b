#pragma once

#include "render3d/Mesh.h"
#include "runtime/gpu/Device.h"

#include <glm/vec4.hpp>

#include <array>
#include <cstddef>
#include <span>

namespace korvale {

// A mesh on the GPU, for any vertex type.
struct GpuMesh {
    rt::gpu::BufferPtr vertices, indices;
    int count = 0;

    GpuMesh() = default;
    GpuMesh(rt::gpu::Device& device, const auto& mesh)
        : vertices(bufferOf(device, std::as_bytes(std::span(mesh.vertices)))),
          indices(bufferOf(device, std::as_bytes(std::span(mesh.indices)))),
          count(int(mesh.indices.size())) {}

    // Replaces the mesh, for content that changes in each frame.
    void refill(rt::gpu::Device& device, const auto& mesh) {
        device.refill(*vertices, std::as_bytes(std::span(mesh.vertices)));
        device.refill(*indices, std::as_bytes(std::span(mesh.indices)));
        count = int(mesh.indices.size());
    }

private:
    static rt::gpu::BufferPtr bufferOf(rt::gpu::Device& device, std::span<const std::byte> data);
};

// Properties of a mesh that may change in each frame.
struct SolidLook {
    glm::vec4 tint{1};
    float lift = 0, shift = 0;  // `lift`: upwards in metres; `shift`: of the texture
};

// The shader inputs for a buffer of MeshVertex: position, texture coordinates, colour.
std::array<rt::gpu::Attribute, 3> meshAttributes(const rt::gpu::Buffer& buffer);

// Render states.
namespace drawing {
using rt::gpu::Compare, rt::gpu::Cull, rt::gpu::Factor, rt::gpu::State;

inline constexpr State ground{.target = Factor::Zero};
inline constexpr State onGround{};
inline constexpr State solid{.target = Factor::Zero, .depth = Compare::Less, .writeDepth = true};
inline constexpr State inside{
    .target = Factor::Zero, .depth = Compare::LessEqual, .writeDepth = true, .cull = Cull::Back};
// For translucent objects: they don't write depth, so they never hide later objects.
inline constexpr State thin{.depth = Compare::Less};
inline constexpr State thinInside{.depth = Compare::Less, .cull = Cull::Back};
}  // namespace drawing
}  // namespace korvale
