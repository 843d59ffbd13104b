#pragma once

#include "render3d/Mesh.h"
#include "render3d/Sketch.h"
#include "render3d/stadium/Stadium.h"

namespace korvale {

// Rows round the pitch: the people, and what they sit on.
struct Rows {
    Mesh people, plain;
};
Rows nearRows();                        // the first ones, for the close view
Rows bowlRows(const Stadium& stadium);  // all of them, for the wide one

Mesh boardMesh();
Sketch paintBoards();

}  // namespace korvale
