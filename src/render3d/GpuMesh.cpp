/*
 * Copies the bytes of a mesh into new GPU buffers and describes where a MeshVertex keeps its
 * fields.
 */
#include "render3d/GpuMesh.h"

namespace korvale {

rt::gpu::BufferPtr GpuMesh::bufferOf(rt::gpu::Device& device, std::span<const std::byte> data) {
    const rt::gpu::BufferPtr buffer = device.makeBuffer(data.size());
    device.fill(*buffer, 0, data);
    return buffer;
}

std::array<rt::gpu::Attribute, 3> meshAttributes(const rt::gpu::Buffer& buffer) {
    constexpr int stride = sizeof(MeshVertex);
    // Offsets follow the struct, but the counts 3, 2 and 4 must be changed along with its fields.
    return {{{0, &buffer, offsetof(MeshVertex, place), stride, 3},
             {1, &buffer, offsetof(MeshVertex, uv), stride, 2},
             {2, &buffer, offsetof(MeshVertex, colour), stride, 4, rt::gpu::Attribute::Type::NormalisedByte}}};
}

}  // namespace korvale
