#pragma once

#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

#include <algorithm>

namespace korvale {

// A limb that shades other parts: a capsule from `from` to `to`, for ambient occlusion.
struct Occluder {
    glm::vec3 from, to;
    float radius;

    // The light that remains at a point of the surface, from 0 to 1.
    float over(const glm::vec3& place, const glm::vec3& normal) const {
        const glm::vec3 axis = to - from;
        const float along = std::clamp(glm::dot(place - from, axis) / glm::dot(axis, axis), 0.f, 1.f);
        const glm::vec3 way = from + along * axis - place;
        const float distance = std::max(glm::length(way), 1e-4f), counted = std::max(distance, .9f * radius);
        return 1 - .85f * std::max(glm::dot(normal, way) / distance, 0.f) * radius * radius / (counted * counted);
    }
};

// Ambient light from the sky.
inline float underSky(const glm::vec3& normal) {
    return .82f + .18f * normal.y;
}

}  // namespace korvale
