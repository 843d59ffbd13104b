#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

// Rotations of a figure's parts, in degrees. Vectors are forward, up and left, in metres.
namespace korvale::turns {

inline glm::quat pitchBy(float degrees) {  // a hanging limb swings forward
    return glm::angleAxis(glm::radians(degrees), glm::vec3(0, 0, 1));
}
inline glm::quat rollBy(float degrees) {  // a hanging limb swings to the left
    return glm::angleAxis(glm::radians(degrees), glm::vec3(-1, 0, 0));
}
inline glm::quat yawBy(float degrees) {  // to the left
    return glm::angleAxis(glm::radians(degrees), glm::vec3(0, -1, 0));
}

}  // namespace korvale::turns
