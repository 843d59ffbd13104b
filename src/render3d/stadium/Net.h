#pragma once

#include "render3d/Mesh.h"
#include "render3d/Pixmap.h"

namespace korvale {

// A vertex of a goal's net, with the direction and strength of its bulge.
struct NetVertex {
    glm::vec3 place;
    glm::vec2 spot;  // texture coordinates
    glm::vec3 outwards;
    float loose;  // elasticity, from 0 to 1
};

IndexedMesh<NetVertex> netMesh();  // of both goals
Pixmap paintNet();

}  // namespace korvale
