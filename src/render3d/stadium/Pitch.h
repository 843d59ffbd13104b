#pragma once

#include "render3d/Mesh.h"

namespace korvale {

// The distances from the centre to the edges of the mown ground.
inline constexpr float groundHalfLength = 57, groundHalfWidth = 38.5f;

Mesh groundMesh();
Mesh lineMesh(float width);
Mesh goalMesh();  // posts and bars

}  // namespace korvale
