#pragma once

#include <glm/vec4.hpp>

#include <initializer_list>
#include <vector>

namespace korvale::captain {

// Half measures of a part at one height, round its middle, which may lie before or behind the figure's.
struct Girth {
    float height, width, depth;
    float forward = 0;
    float squareness = 2;  // of a superellipse
};

// The smooth course of a part between rings that are known. Ends that run to a point are round.
class Outline {
public:
    Outline(std::initializer_list<Girth> millimetres);

    Girth at(float height) const;  // in metres, as all that follows
    float first() const { return heights_.front(); }
    float last() const { return heights_.back(); }
    // The ends of `count` bands of the same breadth along the skin.
    std::vector<float> bands(int count) const;

private:
    std::vector<float> heights_;
    std::vector<glm::vec4> rings_, slopes_;  // squares of width and depth, forward, squareness
};

}  // namespace korvale::captain
