#pragma once

#include "render3d/Mesh.h"
#include "render3d/Pixmap.h"
#include "render3d/stadium/Stadium.h"

namespace korvale {

// The bowl as the wide view sees it: the people, and what they sit on.
struct Rows {
    Mesh people, plain;
};
Rows bowlRows(const Stadium& stadium);

Mesh slopeMesh();  // under the people of the close view

Mesh boardMesh();
Mesh boardGlowMesh(const Stadium& stadium);  // what they light above them
Pixmap paintBoards(const Stadium& stadium);

}  // namespace korvale
