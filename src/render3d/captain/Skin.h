#pragma once

#include "render3d/captain/Skeleton.h"

#include <glm/vec2.hpp>

#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

namespace korvale::captain {

// A corner of the captain's skin, which hangs on two bones. Places are forward, up and left.
struct SkinVertex {
    glm::vec3 place, normal;
    glm::vec2 spot;              // on the kit picture
    float first, second, share;  // bones, and how much the second one holds
    float open;                  // to the light, from 0 to 1
};

struct Skin {
    std::vector<SkinVertex> vertices;
    std::vector<std::uint16_t> indices;
};

struct BoneWeights {
    Bone first, second;
    float share;
};

class SkinBuilder {
public:
    // `open` is what the vertex has besides the shade of other parts.
    void add(const glm::vec3& place, const glm::vec3& normal, const glm::vec2& spot, const BoneWeights& hold,
             float open = 1);
    // Has no shade of others.
    void addFree(const SkinVertex& vertex) { skin_.vertices.push_back(vertex); }
    // Between the last vertices, which stand in `rows` of as many columns.
    void addGrid(std::size_t rows, std::size_t columns);

    // What `build` adds, for both sides.
    template <class Build>
    void pair(Build build) {
        const std::size_t vertices = skin_.vertices.size(), indices = skin_.indices.size();
        build();
        mirror(vertices, indices);
    }

    Skin finish() { return std::move(skin_); }

private:
    void mirror(std::size_t firstVertex, std::size_t firstIndex);

    Skin skin_;
};

// The whole captain with his ball and the shadows of both, made by the first who asks.
const Skin& captainSkin();

}  // namespace korvale::captain
