#pragma once

#include <glm/vec2.hpp>

#include <vector>

namespace korvale {

// The line of the advertising boards around the pitch. Positions are lengths from the middle of the near touchline,
// first towards positive x.
namespace ring {
inline constexpr float cornerRadius = 6;

struct Place {
    glm::vec2 at, out;  // x and z; unit vector away from the pitch
    bool corner;
};
Place place(float along);
float length();
// Positions at which a mesh around the pitch needs vertices: the ends of the straight parts, and `steps` parts for each
// corner.
std::vector<float> cuts(int steps);
}  // namespace ring
}  // namespace korvale
