/*
 * Copies a mesh into GPU buffers and describes how programs read its vertices. Both constructors
 * go through bufferOf(), and `count` keeps the number of indices, since the buffers are filled as
 * plain bytes.
 */
#include "render3d/Solid.h"

#include <cstddef>
#include <span>

namespace korvale {

namespace {

template <class T>
rt::gpu::BufferPtr bufferOf(rt::gpu::Device& device, const std::vector<T>& data) {
    const auto bytes = std::as_bytes(std::span(data));
    // The size is in bytes, not elements: three elements of 4 bytes need 12.
    const rt::gpu::BufferPtr buffer = device.makeBuffer(bytes.size());
    device.fill(*buffer, 0, bytes);
    return buffer;
}

}  // namespace

Solid::Solid(rt::gpu::Device& device, const Mesh& mesh)
    : vertices(bufferOf(device, mesh.vertices)),
      indices(bufferOf(device, mesh.indices)),
      count(int(mesh.indices.size())) {}

Solid::Solid(rt::gpu::Device& device, const FigureMesh& mesh)
    : vertices(bufferOf(device, mesh.vertices)),
      indices(bufferOf(device, mesh.indices)),
      count(int(mesh.indices.size())) {}

// The attributes keep the address of `buffer`, so it must outlive them.
std::array<rt::gpu::Attribute, 3> meshAttributes(const rt::gpu::Buffer& buffer) {
    constexpr int stride = sizeof(MeshVertex);
    return {{{0, &buffer, offsetof(MeshVertex, place), stride, 3},
             {1, &buffer, offsetof(MeshVertex, spot), stride, 2},
             {2, &buffer, offsetof(MeshVertex, colour), stride, 4, rt::gpu::Attribute::Type::Share}}};
}

}  // namespace korvale
