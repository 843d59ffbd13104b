#pragma once

#include <glm/mat3x4.hpp>
#include <glm/vec4.hpp>

#include <array>
#include <cstddef>

namespace korvale {

// The pose of a figure: degrees, of pairs the left limb's first. Lengths are metres.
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

// Bones of a figure, each of which moves a rigid part.
namespace bone {
enum Name : int {
    Hips,
    Chest,
    LeftArm,
    LeftForearm,
    RightArm,
    RightForearm,
    LeftThigh,
    LeftShin,
    RightThigh,
    RightShin,
    LeftFoot,
    RightFoot,
    Head
};
inline constexpr std::size_t count = Head + 1;

// Limbs of the left side, and of the right one.
struct Limbs {
    Name arm, forearm, thigh, shin, foot;
};
inline constexpr std::array<Limbs, 2> limbs{{{LeftArm, LeftForearm, LeftThigh, LeftShin, LeftFoot},
                                             {RightArm, RightForearm, RightThigh, RightShin, RightFoot}}};
}  // namespace bone

// Matrices of all bones, each a column for x, y and z: `glm::vec4(place, 1) * bones[bone::Head]` is where a place of
// the standing figure has come to on the pitch.
using Bones = std::array<glm::mat3x4, bone::count>;

inline constexpr float figureScale = 1.1f;
inline constexpr float legAside = 0.092f;  // from the middle of the figure to that of a leg

// A figure's place: x along and z across the pitch, in metres; facing 0 is towards x, a quarter turn towards z.
struct FigurePlacement {
    float x = 0, z = 0, facing = 0;  // radians
};

// The bones of a pose, from the figure's own frame (forward, up, left) to the pitch, whose y is negative above the
// ground.
Bones placeBones(const Pose& pose, const FigurePlacement& standing);

}  // namespace korvale
