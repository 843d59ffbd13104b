#pragma once

#include <glm/mat3x4.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

#include <array>
#include <cstddef>

namespace korvale::captain {

// The bones of the captain. Shadows are squares that their bones place on the ground.
enum class Bone : int {
    Hips,
    Chest,
    Head,
    LeftArm,
    LeftForearm,
    LeftHand,
    LeftThigh,
    LeftShin,
    LeftFoot,
    LeftShadow,
    RightArm,
    RightForearm,
    RightHand,
    RightThigh,
    RightShin,
    RightFoot,
    RightShadow,
    Ball,
    BallShadow,
    WholeShadow
};
inline constexpr std::size_t boneCount = std::size_t(Bone::WholeShadow) + 1;

constexpr Bone otherSide(Bone bone) {
    constexpr int way = int(Bone::RightArm) - int(Bone::LeftArm);
    return bone >= Bone::LeftArm && bone <= Bone::LeftShadow ? Bone(int(bone) + way) : bone;
}

// A pose of the captain, in degrees and metres (forward, up and left).
struct Stance {
    struct Turn {
        float forward, left, about;  // leaning forward, tilted to the left, turned to the left
    };
    struct Arm {
        float forward, out, about, elbow, hand;  // `hand` is bent inwards
    };
    struct Leg {
        glm::vec3 ankle;  // forward, up and outwards
        float toesOut, kneesOut, toeDown;
    };

    glm::vec3 hips;  // offset from the bind pose
    Turn pelvis, chest, head;
    std::array<Arm, 2> arms;  // the left one first
    std::array<Leg, 2> legs;
    glm::vec3 ball;  // its centre
    float spin;      // forward rotation

    static Stance mix(const Stance& a, const Stance& b, float share);
};

// In the mesh, limbs are built hanging and then spread, so that they don't touch the trunk.
const glm::mat4& spreadArm();
const glm::mat4& spreadLeg();
const glm::mat4& spreadFoot();

// Matrices as in data/match/Pose.h, but to camera axes: right, up and towards the viewer.
using Bones = std::array<glm::mat3x4, boneCount>;

// Turned by 0 he faces the viewer, by 90 to the viewer's left.
Bones place(const Stance& stance, float turned);

}  // namespace korvale::captain
