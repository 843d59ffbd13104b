#pragma once

#include "render3d/Mesh.h"
#include "render3d/Sketch.h"

#include <cstdint>

namespace korvale {

// The measures of a pitch, in metres from its middle.
namespace pitch {
inline constexpr float halfLength = 52.5f, halfWidth = 34;
inline constexpr float goalHalf = 3.66f, goalHeight = 2.44f;
inline constexpr float groundHalfLength = 57, groundHalfWidth = 38.5f;  // what is mown
}  // namespace pitch

inline constexpr int stadiumCount = 7, grassPatterns = 10;

// Which one is played in, and in whose colours its people came.
struct Stadium {
    int index = 0;    // 0 to 6
    int pattern = 1;  // of the mown grass, 1 to 10
    std::uint32_t home = 0x2F6FE0, away = 0xC9303E;
};

Mesh groundMesh();
Mesh lineMesh(float width);
Mesh goalMesh();  // frames
Mesh netMesh();
Mesh boardMesh();

// Who sits round the pitch, and what he sits on.
struct Rows {
    Mesh people, plain;
};
Rows nearRows();                        // the first ones, for the close view
Rows bowlRows(const Stadium& stadium);  // all of them, for the wide one

Sketch paintGrass();
Sketch paintPattern(int pattern);  // over the whole of the ground: mowing, light, wear
Sketch paintBoards();
Sketch paintNet();
Sketch paintCrowd(const Stadium& stadium);      // from the front
Sketch paintNearCrowd(const Stadium& stadium);  // from above, out of focus

}  // namespace korvale
