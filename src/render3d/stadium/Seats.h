#pragma once

#include "render3d/Camera.h"
#include "render3d/stadium/XorShift.h"

#include <glm/vec3.hpp>

#include <bitset>
#include <vector>

namespace korvale {

// The seats in the first rows around the pitch, divided into blocks for culling.
namespace seats {
inline constexpr int rows = 13, blocks = 80;

struct Place {
    int row;
    float along;  // position along the boards
    glm::vec3 seat;
};
Place place(int row, float along, XorShift& grain);
std::vector<Place> all(XorShift& grain);

// Sorts the seats by block, and within a block front to back.
void arrange(std::vector<Place>& places);
// The index of each block's first seat in the sorted list, and the end of the last block.
std::vector<int> firsts(const std::vector<Place>& places);

struct Seen {
    std::bitset<blocks> faces, backs;  // visible blocks whose spectators face the camera, or turn their backs to it
};
Seen seen(const CameraView& sight);
}  // namespace seats
}  // namespace korvale
