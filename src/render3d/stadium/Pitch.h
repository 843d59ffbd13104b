#pragma once

#include "render3d/Mesh.h"

namespace korvale {

// The ground that is mown reaches so far from the middle.
inline constexpr float groundHalfLength = 57, groundHalfWidth = 38.5f;

Mesh groundMesh();
Mesh lineMesh(float width);
Mesh goalMesh();  // frames

}  // namespace korvale
