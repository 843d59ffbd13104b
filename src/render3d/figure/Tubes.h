#pragma once

#include "render3d/figure/Figure.h"

#include <cstddef>
#include <span>

namespace korvale {

// A ring around a part: its height, and half its width and depth.
struct Ring {
    float height, width, depth;
    int bone = -1;  // if different from the part's bone
    float outwards = 0;
};

// A part of the figure: a tube through rings, and its area on the texture.
struct Part {
    int bone, sides;
    float left = 0;  // of its centre
    float firstColumn, lastColumn, firstRow, lastRow;
    float squareness = 2;       // of a superellipse
    float forward = 0;          // offset of the centre
    bool alongFoot = false;     // heights are lengths along the foot
    bool startsInside = false;  // columns start at the right side and continue at the back
};

// Builds figures from tubes and shells.
class TubeBuilder {
public:
    void tube(const Part& part, std::span<const Ring> rings);
    void add(const FigureVertex& vertex) { mesh_.vertices.push_back(vertex); }
    // Adds a triangle whose front faces the direction of its normals.
    void triangle(std::size_t a, std::size_t b, std::size_t c);

    // `openness` returns how far a vertex is open to the light.
    FigureMesh finish(float (*openness)(const FigureVertex&) = nullptr);

private:
    FigureMesh mesh_;
};

// Converts a coordinate on the unit circle to a superellipse.
float squared(float value, float squareness);

}  // namespace korvale
