#pragma once

#include <glm/vec2.hpp>

#include <vector>

namespace korvale {

// The line of the boards round the pitch, measured from the middle of the near touchline towards positive x.
namespace ring {
inline constexpr float cornerRadius = 6;

struct Place {
    glm::vec2 at, out;  // x and z; away from the pitch, 1 long
    bool corner;
};
Place place(float along);
float length();
// Where what runs round the pitch is cut: it is straight between the corners, and each corner has `steps` parts.
std::vector<float> cuts(int steps);
}  // namespace ring
}  // namespace korvale
