#pragma once

#include <glm/mat3x4.hpp>
#include <glm/vec4.hpp>

#include <array>
#include <cstddef>

namespace korvale {

// The pose of a figure, in degrees and metres. Pairs hold the left limb first.
struct Pose {
    using Pair = std::array<float, 2>;

    float lean = 0, tilt = 0, turn = 0;       // trunk: forward, sideways to the left, about its own axis to the left
    float bend = 0, twist = 0, nod = 0;       // chest forward and about its own axis, head forward
    Pair thigh{}, thighOut{}, knee{}, toe{};  // forward, outwards, bent, toe down
    Pair arm{}, armOut{}, elbow{};
    float lift = 0;  // height of the lower foot above the ground
    float hips = 0;  // minimum height of the hips

    static Pose mix(const Pose& a, const Pose& b, float share);
    Pose mirrored() const;
};

// The bones of a figure. Each moves a rigid part.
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

// The limbs of the left side and of the right one.
struct Limbs {
    Name arm, forearm, thigh, shin, foot;
};
inline constexpr std::array<Limbs, 2> limbs{{{LeftArm, LeftForearm, LeftThigh, LeftShin, LeftFoot},
                                             {RightArm, RightForearm, RightThigh, RightShin, RightFoot}}};
}  // namespace bone

// The matrices of all bones, with columns for x, y and z. `glm::vec4(place, 1) * bones[bone::Head]` transforms a point
// of the standing figure to the pitch.
using Bones = std::array<glm::mat3x4, bone::count>;

inline constexpr float figureScale = 1.1f;
inline constexpr float legAside = 0.092f;  // distance from the figure's centre to the centre of a leg

// The position of a figure: x along and z across the pitch, in metres. `facing` 0 is towards x, a quarter turn towards
// z.
struct FigurePlacement {
    float x = 0, z = 0, facing = 0;  // radians
};

// Returns the bones of a pose, from the figure's own space (forward, up, left) to the pitch, where y is negative above
// the ground.
Bones placeBones(const Pose& pose, const FigurePlacement& standing);

}  // namespace korvale
