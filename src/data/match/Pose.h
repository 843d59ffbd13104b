#pragma once

#include <array>
#include <cstddef>

namespace korvale {

// How a figure holds itself: degrees, of pairs the left limb's first. Lengths are metres.
struct Pose {
    using Pair = std::array<float, 2>;

    float lean = 0, tilt = 0, turn = 0;       // of the trunk: forward, to its left, about itself to its left
    float bend = 0, twist = 0, nod = 0;       // of the chest forward and about itself, of the head forward
    Pair thigh{}, thighOut{}, knee{}, toe{};  // forward, outwards, bent, toe down
    Pair arm{}, armOut{}, elbow{};
    float lift = 0;  // above where the lower sole stands on the ground
    float hips = 0;  // their least height

    static Pose mix(const Pose& a, const Pose& b, float share);
    Pose mirrored() const;
};

// Places rigid parts: a row of four for each of x, y and z.
using PartMatrix = std::array<std::array<float, 4>, 3>;

// Hips, chest, left arm and forearm, right ones, left thigh and shin, right ones, left and right foot, head.
inline constexpr std::size_t boneCount = 13;
using Bones = std::array<PartMatrix, boneCount>;

inline constexpr float figureScale = 1.1f;

// Where a figure stands: x along and z across the pitch, in metres; facing 0 is towards x, a quarter turn towards z.
struct Standing {
    float x = 0, z = 0, facing = 0;  // radians
};

// From the figure's own frame (forward, up, left) to the pitch, whose y is negative above the ground.
Bones placeBones(const Pose& pose, const Standing& standing);

}  // namespace korvale
