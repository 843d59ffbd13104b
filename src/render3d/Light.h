#pragma once

#include <glm/mat4x4.hpp>

namespace korvale {

// The fall of the light: it lays things flat on the ground as their own shadow, to the left and towards the camera.
inline constexpr glm::mat4 shadowFall{1, 0, 0, 0, .3f, 0, .5f, 0, 0, 0, 1, 0, 0, 0, 0, 1};

}  // namespace korvale
