#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace korvale {

// A place on the pitch and around it: x along, y down, z away from the camera at rest; metres.
struct Point3 {
    float x = 0, y = 0, z = 0;
};

// Something that doesn't move, coloured and pictured.
struct MeshVertex {
    Point3 place;
    std::array<float, 2> spot;  // on its picture
    std::uint32_t colour;       // red lowest, premultiplied
};

inline constexpr std::uint32_t paint(std::uint32_t rgb, float alpha = 1) {
    const auto channel = [&](int shift) { return std::uint32_t(float(rgb >> shift & 255) * alpha + 0.5f); };
    return channel(16) | channel(8) << 8 | channel(0) << 16 | std::uint32_t(alpha * 255 + 0.5f) << 24;
}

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

// A man: his skin is stretched from a picture, its parts hang on bones.
struct FigureVertex {
    float forward, up, left;
    std::array<float, 3> normal;  // in the same frame
    std::array<float, 2> spot;
    float bone;
};

struct FigureMesh {
    std::vector<FigureVertex> vertices;
    std::vector<std::uint16_t> indices;
};

const FigureMesh& figureBody();
const FigureMesh& figureHair(int style);  // 1 short, 2 full

}  // namespace korvale
