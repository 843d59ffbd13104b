/*
 * Copies meshes and sketches to the GPU. A Solid gets a vertex and an index buffer with the exact
 * byte size of the mesh's lists; a texture gets the sketch in level 0 and halvings of it in the
 * further levels.
 */
#include "render3d/SceneParts.h"

#include <span>

namespace korvale {

namespace {

template <class T>
rt::gpu::BufferPtr bufferOf(rt::gpu::Device& device, const std::vector<T>& data) {
    const auto bytes = std::as_bytes(std::span(data));
    const rt::gpu::BufferPtr buffer = device.makeBuffer(bytes.size());
    device.fill(*buffer, 0, bytes);
    return buffer;
}

}  // namespace

// count holds the number of indices, not of triangles.
Solid::Solid(rt::gpu::Device& device, const Mesh& mesh)
    : vertices(bufferOf(device, mesh.vertices)),
      indices(bufferOf(device, mesh.indices)),
      count(int(mesh.indices.size())) {}

Solid::Solid(rt::gpu::Device& device, const FigureMesh& mesh)
    : vertices(bufferOf(device, mesh.vertices)),
      indices(bufferOf(device, mesh.indices)),
      count(int(mesh.indices.size())) {}

void fillLayer(rt::gpu::Device& device, rt::gpu::Texture& texture, int layer, Sketch sketch) {
    for (int level = 0; level < texture.shape.levels; ++level) {
        // Halves the by-value copy in turn: 256, 128, 64 and 32 pixels for four levels.
        if (level > 0) sketch = sketch.halved();
        device.fill(texture, {layer, level, {0, 0, sketch.width(), sketch.height()}}, sketch.bytes());
    }
}

rt::gpu::TexturePtr makeTexture(rt::gpu::Device& device, const Sketch& sketch, int levels) {
    const rt::gpu::TexturePtr made =
        device.makeTexture({.width = sketch.width(), .height = sketch.height(), .levels = levels});
    fillLayer(device, *made, 0, sketch);
    return made;
}

}  // namespace korvale
