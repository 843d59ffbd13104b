#pragma once

#include "render3d/Camera.h"
#include "render3d/stadium/XorShift.h"

#include <glm/vec3.hpp>

#include <bitset>
#include <vector>

namespace korvale {

// The seats in the first rows round the pitch. They stand in blocks, so that only those are drawn that are seen.
namespace seats {
inline constexpr int rows = 13, blocks = 80;

struct Place {
    int row;
    float along;  // the boards
    glm::vec3 seat;
};
Place place(int row, float along, XorShift& grain);
std::vector<Place> all(XorShift& grain);

// Puts them block by block; who hides others comes before them.
void arrange(std::vector<Place>& places);
// Where each block begins among those that are arranged, and behind the last one.
std::vector<int> firsts(const std::vector<Place>& places);

struct Seen {
    std::bitset<blocks> faces, backs;  // whose people look at us, or turn their backs
};
Seen seen(const CameraView& sight);
}  // namespace seats
}  // namespace korvale
