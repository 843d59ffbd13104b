#pragma once

#include "render3d/Mesh.h"
#include "runtime/gpu/Device.h"

#include <glm/vec4.hpp>

#include <array>
#include <cstddef>
#include <span>

namespace korvale {

// A mesh on the GPU, whatever its vertices are.
struct GpuMesh {
    rt::gpu::BufferPtr vertices, indices;
    int count = 0;

    GpuMesh() = default;
    GpuMesh(rt::gpu::Device& device, const auto& mesh)
        : vertices(bufferOf(device, std::as_bytes(std::span(mesh.vertices)))),
          indices(bufferOf(device, std::as_bytes(std::span(mesh.indices)))),
          count(int(mesh.indices.size())) {}

    // Another mesh in its place, for what is new on every frame.
    void refill(rt::gpu::Device& device, const auto& mesh) {
        device.refill(*vertices, std::as_bytes(std::span(mesh.vertices)));
        device.refill(*indices, std::as_bytes(std::span(mesh.indices)));
        count = int(mesh.indices.size());
    }

private:
    static rt::gpu::BufferPtr bufferOf(rt::gpu::Device& device, std::span<const std::byte> data);
};

// What may change about a solid from frame to frame.
struct SolidLook {
    glm::vec4 tint{1};
    float lift = 0, shift = 0;  // of itself upwards, in metres; of its picture
};

// A buffer of MeshVertex as programs read it: place, spot, colour.
std::array<rt::gpu::Attribute, 3> meshAttributes(const rt::gpu::Buffer& buffer);

// Ways to put things over each other.
namespace drawing {
using rt::gpu::Compare, rt::gpu::Cull, rt::gpu::Factor, rt::gpu::State;

inline constexpr State ground{.target = Factor::Zero};
inline constexpr State onGround{};
inline constexpr State solid{.target = Factor::Zero, .depth = Compare::Less, .writeDepth = true};
inline constexpr State inside{
    .target = Factor::Zero, .depth = Compare::LessEqual, .writeDepth = true, .cull = Cull::Back};
// These let through what is behind them, and hide nothing that comes later.
inline constexpr State thin{.depth = Compare::Less};
inline constexpr State thinInside{.depth = Compare::Less, .cull = Cull::Back};
}  // namespace drawing
}  // namespace korvale
