#pragma once

#include <glm/vec2.hpp>

#include <array>

namespace korvale {

// Four towers light the pitch, and each throws a shadow of everything. The first one's is the strongest.
inline constexpr float towerHeight = 84;
inline constexpr std::array<glm::vec2, 4> floodlights{{{74, 56}, {-74, 56}, {-74, -56}, {74, -56}}};

// How far the shadow of a place falls for each metre of its height: the first tower's to the left and towards the
// camera wherever the place is, the others' away from them.
inline constexpr glm::vec2 firstFall{-.3f, -.5f};
inline glm::vec2 shadowFall(std::size_t tower, const glm::vec2& place) {
    return tower == 0 ? firstFall : (place - floodlights[tower]) / towerHeight;
}

}  // namespace korvale
