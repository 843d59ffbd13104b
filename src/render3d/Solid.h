#pragma once

#include "render3d/Mesh.h"
#include "render3d/figure/Figure.h"
#include "runtime/gpu/Device.h"

#include <array>

namespace korvale {

// A mesh on the GPU.
struct Solid {
    rt::gpu::BufferPtr vertices, indices;
    int count = 0;

    Solid() = default;
    Solid(rt::gpu::Device& device, const Mesh& mesh);
    Solid(rt::gpu::Device& device, const FigureMesh& mesh);
};

// A buffer of MeshVertex as programs read it: place, spot, colour.
std::array<rt::gpu::Attribute, 3> meshAttributes(const rt::gpu::Buffer& buffer);

// Ways to put things over each other.
namespace drawing {
using rt::gpu::Compare, rt::gpu::Cull, rt::gpu::State, rt::gpu::Stencil;

inline constexpr State onGround{};
inline constexpr State once{.stencil = Stencil::Raise};  // each pixel is darkened only once
inline constexpr State inside{.depth = Compare::LessEqual, .writeDepth = true, .cull = Cull::Back};
inline constexpr State solid{.depth = Compare::Less, .writeDepth = true};
inline constexpr State thin{.depth = Compare::Less};  // what stands behind it later is seen through it
}  // namespace drawing

}  // namespace korvale
