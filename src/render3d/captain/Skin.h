#pragma once

#include "render3d/captain/Skeleton.h"

#include <glm/vec2.hpp>

#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

namespace korvale::captain {

// A vertex of the captain's mesh, attached to two bones. Positions are forward, up and left.
struct SkinVertex {
    glm::vec3 place, normal;
    glm::vec2 spot;              // on the kit texture
    float first, second, share;  // two bones, and the weight of the second one
    float open;                  // openness to the light, from 0 to 1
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
    // `open` is multiplied by the ambient occlusion of the other parts.
    void add(const glm::vec3& place, const glm::vec3& normal, const glm::vec2& spot, const BoneWeights& hold,
             float open = 1);
    // Adds a vertex without ambient occlusion.
    void addFree(const SkinVertex& vertex) { skin_.vertices.push_back(vertex); }
    // Connects the last vertices, a grid with `rows` × `columns`.
    void addGrid(std::size_t rows, std::size_t columns);

    // Adds what `build` adds, and its mirror image.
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

// The mesh of the captain with his ball and the shadows of both, built on the first call.
const Skin& captainSkin();

}  // namespace korvale::captain
