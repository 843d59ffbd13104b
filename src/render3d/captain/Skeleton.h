#pragma once

#include <glm/mat3x4.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

#include <array>
#include <cstddef>

namespace korvale::captain {

// What the parts of the captain hang on. Shadows are squares that their bones lay on the ground.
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

// How the captain stands: degrees, and metres forward, up and to the left.
struct Stance {
    struct Turn {
        float forward, left, about;  // leaning, tilted, turned to the left
    };
    struct Arm {
        float forward, out, about, elbow, hand;  // the last inwards
    };
    struct Leg {
        glm::vec3 ankle;  // forward, up and outwards
        float toesOut, kneesOut, toeDown;
    };

    glm::vec3 hips;  // from where they are built
    Turn pelvis, chest, head;
    std::array<Arm, 2> arms;  // the left ones first
    std::array<Leg, 2> legs;
    glm::vec3 ball;  // its middle
    float spin;      // forward

    static Stance mix(const Stance& a, const Stance& b, float share);
};

// Limbs are built hanging and then spread, so that there is skin between them and the trunk.
const glm::mat4& spreadArm();
const glm::mat4& spreadLeg();
const glm::mat4& spreadFoot();

// Matrices as in data/match/Pose.h, to what the camera sees: right, up and towards us.
using Bones = std::array<glm::mat3x4, boneCount>;

// Turned 0 he looks at us, turned 90 to our left.
Bones place(const Stance& stance, float turned);

}  // namespace korvale::captain
