#pragma once

#include <glm/vec2.hpp>

#include <array>

namespace korvale {

// Four floodlight towers light the pitch. Each casts a shadow of every object; the first one's is the strongest.
inline constexpr float towerHeight = 84;
inline constexpr std::array<glm::vec2, 4> floodlights{{{74, 56}, {-74, 56}, {-74, -56}, {74, -56}}};

// The shadow's offset per metre of height. The first tower's shadows always fall to the left and towards the camera,
// the others' away from their tower.
inline constexpr glm::vec2 firstFall{-.3f, -.5f};
inline glm::vec2 shadowFall(std::size_t tower, const glm::vec2& place) {
    return tower == 0 ? firstFall : (place - floodlights[tower]) / towerHeight;
}

}  // namespace korvale
