#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include <cstdint>
#include <vector>

namespace korvale {

// The skin of a man: it is stretched from a picture, its parts hang on bones. Places are forward, up and left of the
// middle between his soles.
struct FigureVertex {
    glm::vec3 place, normal;
    glm::vec2 spot;  // on the picture
    float bone;
};

struct FigureMesh {
    std::vector<FigureVertex> vertices;
    std::vector<std::uint16_t> indices;
};

const FigureMesh& figureBody();
const FigureMesh& figureHair(int style);  // see Kit::Hair

}  // namespace korvale
