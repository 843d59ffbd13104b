#pragma once

#include <glm/vec4.hpp>

#include <initializer_list>
#include <vector>

namespace korvale::captain {

// The cross-section of a part at one height: half its width and depth, and the offset of its centre.
struct Girth {
    float height, width, depth;
    float forward = 0;
    float squareness = 2;  // of a superellipse
};

// A smooth profile, interpolated between given rings. Ends with zero width are rounded.
class Outline {
public:
    Outline(std::initializer_list<Girth> millimetres);

    Girth at(float height) const;  // in metres, like all other results
    float first() const { return heights_.front(); }
    float last() const { return heights_.back(); }
    // The boundaries of `count` bands with equal lengths along the surface.
    std::vector<float> bands(int count) const;

private:
    std::vector<float> heights_;
    std::vector<glm::vec4> rings_, slopes_;  // squared width and depth, forward, squareness
};

}  // namespace korvale::captain
