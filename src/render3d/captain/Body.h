#pragma once

#include "render3d/captain/Outline.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace korvale::captain {

// The smooth skin of a part, as it hangs before limbs are spread. Places are forward, up and left, in metres.
struct Surface {
    Outline outline;
    float aside = 0;         // how far to the left its middle lies
    float seam = 0;          // the turn at which its columns begin
    bool alongFoot = false;  // heights are lengths from the ankle on, and turns begin at the instep
    bool crowded = false;    // most columns are before: a face needs them

    // A turn round the part: 0 behind, a quarter to the left, half before.
    float turn(float column) const;  // columns: from 0 to 1
    glm::vec3 place(float turn, const Girth& ring) const;
    glm::vec3 middle(const Girth& ring) const;
    // From a point to the skin, negative within.
    float distance(const glm::vec3& point) const;
};

// All parts of the captain, of pairs the left ones.
struct Body {
    Surface shirt, sleeve, band, arm, palm, shorts, knee, sock, collar, boot, neck, head, ear, ball;
};
const Body& body();

// See hairlineOver.
inline constexpr glm::vec2 hairline[]{{0, 1.808f},    {.16f, 1.812f}, {.25f, 1.800f}, {.36f, 1.765f}, {.42f, 1.705f},
                                      {.46f, 1.700f}, {.53f, 1.742f}, {.62f, 1.700f}, {.76f, 1.632f}, {1, 1.612f}};

}  // namespace korvale::captain
