#pragma once

#include "render3d/Mesh.h"

namespace korvale {

// The skin of a man: it is stretched from a picture, its parts hang on bones. Places are forward, up and left of the
// middle between his soles.
struct FigureVertex {
    glm::vec3 place, normal;
    glm::vec2 spot;  // on the picture
    float bone;
};

using FigureMesh = IndexedMesh<FigureVertex>;

const FigureMesh& figureBody();
const FigureMesh& figureHair(int style);  // see Kit::Hair

}  // namespace korvale
