#pragma once

#include "render3d/Mesh.h"
#include "render3d/Sketch.h"
#include "runtime/gpu/Device.h"

namespace korvale {

// A mesh on the GPU.
struct Solid {
    rt::gpu::BufferPtr vertices, indices;
    int count = 0;

    Solid() = default;
    Solid(rt::gpu::Device& device, const Mesh& mesh);
    Solid(rt::gpu::Device& device, const FigureMesh& mesh);
};

rt::gpu::TexturePtr makeTexture(rt::gpu::Device& device, const Sketch& sketch, int levels = 4);
// With all its smaller levels.
void fillLayer(rt::gpu::Device& device, rt::gpu::Texture& texture, int layer, Sketch sketch);

// How things are put over each other.
namespace drawing {
using rt::gpu::Compare, rt::gpu::Cull, rt::gpu::State, rt::gpu::Stencil;

inline constexpr State onGround{};
inline constexpr State once{.stencil = Stencil::Raise};  // each pixel is darkened only once
inline constexpr State inside{.depth = Compare::LessEqual, .writeDepth = true, .cull = Cull::Back};
inline constexpr State solid{.depth = Compare::Less, .writeDepth = true};
inline constexpr State thin{.depth = Compare::Less};  // what stands behind it later is seen through it
}  // namespace drawing

}  // namespace korvale
