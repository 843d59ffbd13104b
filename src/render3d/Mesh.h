#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include <cstddef>
#include <cstdint>
#include <vector>

namespace korvale {

inline constexpr std::uint32_t packColour(std::uint32_t rgb, float alpha = 1) {
    const auto channel = [&](int shift) { return std::uint32_t(float(rgb >> shift & 255) * alpha + 0.5f); };
    return channel(16) | channel(8) << 8 | channel(0) << 16 | std::uint32_t(alpha * 255 + 0.5f) << 24;
}
inline constexpr std::uint32_t white = packColour(0xFFFFFF);

// Multiplies the brightness of a colour.
inline constexpr std::uint32_t shaded(std::uint32_t rgb, float share) {
    std::uint32_t all = 0;
    for (const int shift : {16, 8, 0}) {
        const float channel = float(rgb >> shift & 255) * share;
        all |= (channel < 255 ? std::uint32_t(channel + .5f) : 255) << shift;
    }
    return all;
}
// The perceived brightness, 0 to 255.
inline constexpr float brightness(std::uint32_t rgb) {
    return .30f * float(rgb >> 16 & 255) + .59f * float(rgb >> 8 & 255) + .11f * float(rgb & 255);
}

// A vertex of a static mesh. Positions are metres: x along the pitch, y down, z away from the initial camera.
struct MeshVertex {
    glm::vec3 place;
    glm::vec2 uv;          // texture coordinates
    std::uint32_t colour;  // premultiplied, red in the lowest byte
};

inline MeshVertex vertexAt(float x, float up, float z, float u = 0, float v = 0, std::uint32_t colour = white) {
    return {{x, -up, z}, {u, v}, colour};
}

// An indexed triangle mesh for any vertex type.
template <class Vertex>
struct IndexedMesh {
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> indices;

    // The four corners in order around the quad.
    void quad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
        const std::size_t first = vertices.size();
        vertices.insert(vertices.end(), {a, b, c, d});
        quad(first, first + 1, first + 2, first + 3);
    }
    void quad(std::size_t a, std::size_t b, std::size_t c, std::size_t d) {
        for (const std::size_t corner : {a, b, c, a, c, d}) indices.push_back(std::uint16_t(corner));
    }
};
using Mesh = IndexedMesh<MeshVertex>;

}  // namespace korvale
