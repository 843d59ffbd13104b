#pragma once

#include "render3d/Mesh.h"
#include "render3d/Pixmap.h"
#include "render3d/stadium/Stadium.h"

namespace korvale {

// The stands for the wide view: spectators, and the structure below them.
struct Rows {
    Mesh people, plain;
};
Rows bowlRows(const Stadium& stadium);

Mesh slopeMesh();  // below the spectators of the close view

Mesh boardMesh();
Mesh boardGlowMesh(const Stadium& stadium);  // the glow above the boards
Pixmap paintBoards(const Stadium& stadium);

}  // namespace korvale
