/*
 * Turns the angles of a pose into one matrix per bone. bend chains the joints outwards from the
 * hips, which sit at the origin; depth then measures how far the figure reaches below them, and
 * placeBones raises it by that much, scales it and moves it to its place on the pitch. Height is
 * therefore a result of the pose, not an input. mix and mirrored derive new poses before any of
 * this.
 */
#include "data/match/Pose.h"

#include "data/match/Turns.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

#include <algorithm>
#include <bit>

namespace korvale {
namespace {

using turns::yawBy, turns::pitchBy, turns::rollBy;

// The joints of the standing figure, on its left side; the right ones are mirrored.
constexpr glm::vec3 hips{0, 0.95f, 0}, chest{0, 1.05f, 0}, neck{0, 1.51f, 0};
constexpr glm::vec3 shoulder{0, 1.385f, 0.19f}, elbow{0, 1.125f, 0.19f};
constexpr glm::vec3 hipJoint{0, 0.92f, legAside}, knee{0, 0.49f, legAside}, ankle{0, 0.085f, legAside};
// Points that may touch the ground.
constexpr glm::vec3 soles[]{{-0.08f, 0, legAside}, {0.145f, 0, legAside}, {0.2f, 0.012f, legAside}};
// These let a figure rest on its side: at a tilt of 90 degrees the pelvis point is 0.15 m below
// the hips.
constexpr glm::vec3 pelvisSide{0, 0.95f, 0.15f}, chestSide{0, 1.34f, 0.17f};

constexpr glm::vec3 onSide(const glm::vec3& place, std::size_t side) {
    return {place.x, place.y, side == 0 ? place.z : -place.z};
}

// A rotated joint. Child joints inherit its transformation.
struct Joint {
    glm::quat turn;
    glm::vec3 at{};     // its position in the standing figure
    glm::vec3 place{};  // its transformed position
    // Must stay declared after `turn`, from which it is initialised.
    glm::mat3 axes = glm::mat3_cast(turn);

    glm::vec3 operator()(const glm::vec3& point) const { return place + axes * (point - at); }
    // The joint is placed by its parent, so limbs stay attached however the parent turns.
    Joint child(const glm::vec3& joint, const glm::quat& own) const { return {turn * own, joint, (*this)(joint)}; }
};

using Skeleton = std::array<Joint, bone::count>;

// Parents must be filled before their children. Forward is a negative pitch for the upright trunk
// but a positive one for hanging limbs, hence the differing signs.
Skeleton bend(const Pose& pose, const glm::quat& facing) {
    Skeleton s;
    s[bone::Hips] = {facing * rollBy(-pose.tilt) * pitchBy(-pose.lean) * yawBy(pose.turn), hips, {}};
    s[bone::Chest] = s[bone::Hips].child(chest, pitchBy(-pose.bend) * yawBy(pose.twist));
    s[bone::Head] = s[bone::Chest].child(neck, pitchBy(-pose.nod));
    for (const std::size_t side : {0u, 1u}) {
        const bone::Limbs& own = bone::limbs[side];
        // Mirrors the roll, so that positive angles lead outwards on both sides.
        const float out = side == 0 ? 1.f : -1.f;
        s[own.arm] =
            s[bone::Chest].child(onSide(shoulder, side), rollBy(out * pose.armOut[side]) * pitchBy(pose.arm[side]));
        s[own.forearm] = s[own.arm].child(onSide(elbow, side), pitchBy(pose.elbow[side]));
        s[own.thigh] =
            s[bone::Hips].child(onSide(hipJoint, side), rollBy(out * pose.thighOut[side]) * pitchBy(pose.thigh[side]));
        s[own.shin] = s[own.thigh].child(onSide(knee, side), pitchBy(-pose.knee[side]));
        s[own.foot] = s[own.shin].child(onSide(ankle, side), pitchBy(-pose.toe[side]));
    }
    return s;
}

// The distance from the hips down to the lowest point.
float depth(const Skeleton& s) {
    float lowest = 0;
    for (const std::size_t side : {0u, 1u}) {
        for (const glm::vec3& sole : soles) lowest = std::min(lowest, s[bone::limbs[side].foot](onSide(sole, side)).y);
        lowest =
            std::min({lowest, s[bone::Hips](onSide(pelvisSide, side)).y, s[bone::Chest](onSide(chestSide, side)).y});
    }
    return -lowest;
}

using Numbers = std::array<float, sizeof(Pose) / sizeof(float)>;

}  // namespace

// Treats the pose as a plain row of floats, so each member of Pose must consist of floats. The
// share isn't clamped here.
Pose Pose::mix(const Pose& a, const Pose& b, float share) {
    auto mixed = std::bit_cast<Numbers>(a);
    const auto other = std::bit_cast<Numbers>(b);
    for (std::size_t i = 0; i < mixed.size(); ++i) mixed[i] += (other[i] - mixed[i]) * share;
    return std::bit_cast<Pose>(mixed);
}

// Angles to one side change sign and the limbs swap; forward angles and heights stay. A new
// sideways or paired field has to be added here.
Pose Pose::mirrored() const {
    Pose other = *this;
    for (float* side : {&other.tilt, &other.turn, &other.twist}) *side = -*side;
    for (Pair* pair : {&other.thigh, &other.thighOut, &other.knee, &other.toe, &other.arm, &other.armOut, &other.elbow})
        std::swap((*pair)[0], (*pair)[1]);
    return other;
}

Bones placeBones(const Pose& pose, const FigurePlacement& standing) {
    const Skeleton skeleton = bend(pose, yawBy(glm::degrees(standing.facing)));
    // The lowest point touches the ground unless lift or the minimum hip height raises the figure.
    // Upright with straight legs, the depth is 0.95 m.
    const float height = std::max(depth(skeleton) + pose.lift, pose.hips);
    // On the pitch, y points down.
    constexpr glm::vec3 scale{figureScale, -figureScale, figureScale};
    const glm::vec3 ground{standing.x, -figureScale * height, standing.z};
    Bones bones;
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const glm::mat3 rows = glm::transpose(skeleton[i].axes);
        const glm::vec3 origin = skeleton[i]({});
        // Each column holds a row of the rotation and its offset, as the vector is multiplied from
        // the left. The ground offset is already scaled.
        for (int k = 0; k < 3; ++k) bones[i][k] = {scale[k] * rows[k], scale[k] * origin[k] + ground[k]};
    }
    return bones;
}

}  // namespace korvale
