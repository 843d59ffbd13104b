#pragma once

#include "render3d/figure/Figure.h"

#include <cstddef>
#include <span>

namespace korvale {

// A ring round a part: its height, and half its width and depth.
struct Ring {
    float height, width, depth;
    int bone = -1;  // another than its part's
    float outwards = 0;
};

// A part of the figure: rings from one end to the other, with the columns and rows that they take of the picture.
struct Part {
    int bone, sides;
    float left = 0;  // of its middle
    float firstColumn, lastColumn, firstRow, lastRow;
    float squareness = 2;       // of a superellipse
    float forward = 0;          // of its lowest rings
    bool alongFoot = false;     // heights are lengths then
    bool startsInside = false;  // columns begin at the right side and the back comes first
};

// A builder of figures out of tubes and shells.
class TubeBuilder {
public:
    void tube(const Part& part, std::span<const Ring> rings);
    void add(const FigureVertex& vertex) { mesh_.vertices.push_back(vertex); }
    // Wound so that its front is where the normals point.
    void triangle(std::size_t a, std::size_t b, std::size_t c);

    // `openness` tells how far a vertex is open to the light.
    FigureMesh finish(float (*openness)(const FigureVertex&) = nullptr);

private:
    FigureMesh mesh_;
};

// A coordinate on a circle, moved to a superellipse.
float squared(float value, float squareness);

}  // namespace korvale
