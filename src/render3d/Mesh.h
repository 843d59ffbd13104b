#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include <cstdint>
#include <vector>

namespace korvale {

inline constexpr std::uint32_t paint(std::uint32_t rgb, float alpha = 1) {
    const auto channel = [&](int shift) { return std::uint32_t(float(rgb >> shift & 255) * alpha + 0.5f); };
    return channel(16) | channel(8) << 8 | channel(0) << 16 | std::uint32_t(alpha * 255 + 0.5f) << 24;
}
inline constexpr std::uint32_t white = paint(0xFFFFFF);

// A corner of something that stands still, coloured and pictured. Places are metres: x along the pitch, y down, z away
// from the camera at rest.
struct MeshVertex {
    glm::vec3 place;
    glm::vec2 spot;        // on its picture
    std::uint32_t colour;  // red lowest, premultiplied
};

inline MeshVertex vertexAt(float x, float up, float z, float u = 0, float v = 0, std::uint32_t colour = white) {
    return {{x, -up, z}, {u, v}, colour};
}

// A mesh of triangles.
struct Mesh {
    std::vector<MeshVertex> vertices;
    std::vector<std::uint16_t> indices;

    // Four corners in turn.
    void quad(const MeshVertex& a, const MeshVertex& b, const MeshVertex& c, const MeshVertex& d) {
        const auto first = std::uint16_t(vertices.size());
        vertices.insert(vertices.end(), {a, b, c, d});
        for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(std::uint16_t(first + corner));
    }
};

}  // namespace korvale
