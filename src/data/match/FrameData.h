#pragma once

#include "data/match/Measures.h"
#include "data/match/Pose.h"

#include <glm/vec3.hpp>

#include <cstdint>
#include <vector>

namespace korvale {

// A frame as the decoder writes it, little-endian: a flag for the last frame, the ball, the players' positions, the
// matrices of their bones, and the rotations of the bones alone. A bone takes four registers of four numbers, the last
// of them always 0, 0, 0, 1.
class FrameData {
public:
    bool isLast() const { return bytes_[0] != 0; }
    glm::vec3 ball() const;
    glm::vec3 player(int slot) const;
    Bones bones(int slot) const;

    void setLast(bool last) { bytes_[0] = last; }
    void setBall(const glm::vec3& place);
    void setPlayer(int slot, const glm::vec3& place);
    void setBones(int slot, const Bones& bones);

private:
    std::vector<std::uint8_t> bytes_ = std::vector<std::uint8_t>(40'000);
};

}  // namespace korvale
