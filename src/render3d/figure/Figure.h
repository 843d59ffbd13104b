#pragma once

#include "render3d/Mesh.h"

namespace korvale {

// A vertex of a player's mesh, attached to one bone. Positions are forward, up and left of the point between his soles.
struct FigureVertex {
    glm::vec3 place, normal;
    glm::vec2 spot;  // texture coordinates
    float bone;
};

using FigureMesh = IndexedMesh<FigureVertex>;

const FigureMesh& figureBody();
const FigureMesh& figureHair(int style);  // see Kit::Hair

}  // namespace korvale
