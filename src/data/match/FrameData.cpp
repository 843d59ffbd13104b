/*
 * Reads and writes the parts of a frame at fixed offsets in its byte buffer. Values are copied
 * with memcpy because the offsets, such as 1 for the ball, aren't aligned for floats.
 */
#include "data/match/FrameData.h"

#include <glm/mat3x3.hpp>
#include <glm/mat4x4.hpp>

#include <array>
#include <bit>
#include <cstring>

namespace korvale {
namespace {

// The numbers are copied in the machine's own byte order, which must be that of the format.
static_assert(std::endian::native == std::endian::little);

using Registers = std::array<glm::mat4, bone::count>;
// The flag takes byte 0 and the ball 12 bytes, so players start at 13. They take 13 bytes each,
// and 22 of them end at 299.
constexpr std::size_t ballAt = 1, playersAt = 13, bonesAt = 299, turnsAt = bonesAt + playerSlots * sizeof(Registers);

std::size_t placeOf(int slot) {
    constexpr std::size_t step = sizeof(glm::vec3) + 1;  // plus a byte: whether the player is drawn
    return playersAt + std::size_t(slot) * step;
}

std::size_t registersOf(int slot) {
    return std::size_t(slot) * sizeof(Registers);
}

}  // namespace

glm::vec3 FrameData::ball() const {
    glm::vec3 place;
    std::memcpy(&place, &bytes_[ballAt], sizeof place);
    return place;
}

glm::vec3 FrameData::player(int slot) const {
    glm::vec3 place;
    std::memcpy(&place, &bytes_[placeOf(slot)], sizeof place);
    return place;
}

Bones FrameData::bones(int slot) const {
    Bones bones;
    // The stride is a whole mat4, but only as many leading bytes are copied as an element of Bones
    // holds.
    for (std::size_t i = 0; i < bones.size(); ++i)
        std::memcpy(&bones[i], &bytes_[bonesAt + registersOf(slot) + i * sizeof(glm::mat4)], sizeof bones[i]);
    return bones;
}

void FrameData::setBall(const glm::vec3& place) {
    std::memcpy(&bytes_[ballAt], &place, sizeof place);
}

void FrameData::setPlayer(int slot, const glm::vec3& place) {
    std::memcpy(&bytes_[placeOf(slot)], &place, sizeof place);
    // Marks the player as drawn; the buffer starts with zeros, so a slot never set stays undrawn.
    bytes_[placeOf(slot) + sizeof place] = 1;
}

void FrameData::setBones(int slot, const Bones& bones) {
    Registers places, turns;
    for (std::size_t i = 0; i < bones.size(); ++i) {
        places[i] = glm::mat4(bones[i]);
        // The bones contain the scale of the figure; dividing by it leaves the rotation alone.
        turns[i] = glm::mat4(glm::mat3(bones[i]) * (1 / figureScale));
    }
    std::memcpy(&bytes_[bonesAt + registersOf(slot)], &places, sizeof places);
    std::memcpy(&bytes_[turnsAt + registersOf(slot)], &turns, sizeof turns);
}

}  // namespace korvale
