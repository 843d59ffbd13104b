#pragma once

#include "render3d/Mesh.h"
#include "render3d/Pixmap.h"

namespace korvale {

// A knot of a goal's net, and how it gives where the ball hits it.
struct NetVertex {
    glm::vec3 place;
    glm::vec2 spot;  // on its picture
    glm::vec3 outwards;
    float loose;  // how loosely it hangs, from 0 to 1
};

IndexedMesh<NetVertex> netMesh();  // of both goals
Pixmap paintNet();

}  // namespace korvale
