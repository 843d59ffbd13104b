#pragma once

#include "render3d/captain/Outline.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace korvale::captain {

// The smooth surface of a body part before the limbs are spread. Positions are forward, up and left, in metres.
struct Surface {
    Outline outline;
    float aside = 0;  // distance of its centre to the left
    float seam = 0;   // the turn at which its first column lies
    // The axis runs along the foot: heights are lengths from the ankle, and turns start at the instep.
    bool alongFoot = false;
    bool crowded = false;  // columns are denser at the front, for the face

    // The angle around the part in turns: 0 behind, 0.25 to the left, 0.5 in front.
    float turn(float column) const;  // `column` from 0 to 1
    glm::vec3 place(float turn, const Girth& ring) const;
    glm::vec3 middle(const Girth& ring) const;
    // The distance from a point to the surface, negative inside.
    float distance(const glm::vec3& point) const;
};

// All parts of the captain; the left one of each pair.
struct Body {
    Surface shirt, sleeve, band, arm, palm, shorts, knee, sock, collar, boot, neck, head, ear, ball;
};
const Body& body();

// See hairlineOver().
inline constexpr glm::vec2 hairline[]{{0, 1.808f},    {.16f, 1.812f}, {.25f, 1.800f}, {.36f, 1.765f}, {.42f, 1.705f},
                                      {.46f, 1.700f}, {.53f, 1.742f}, {.62f, 1.700f}, {.76f, 1.632f}, {1, 1.612f}};

}  // namespace korvale::captain
