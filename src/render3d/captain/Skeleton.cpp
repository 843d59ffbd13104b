/*
 * Turns a stance into one matrix per bone, which takes vertices of the mesh from the pose they
 * were built in to the axes of the camera. place() chains hips, chest and head, hangs the arms on
 * the chest and solves the legs from the hips to the requested ankles. Right limbs are solved as
 * left ones, so their mirroring has to happen before the chest is applied. The spreads defined
 * here are also used to build the mesh; each limb matrix starts by undoing them.
 */
#include "render3d/captain/Skeleton.h"

#include "data/match/Pose.h"
#include "data/match/Turns.h"

#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

#include <algorithm>
#include <bit>
#include <cmath>

namespace korvale::captain {
namespace {

constexpr glm::vec3 hipsMiddle{0, .95f, 0}, chestMiddle{0, 1.05f, 0}, headJoint{-.006f, 1.53f, 0};
constexpr glm::vec3 shoulder{-.004f, 1.385f, .198f}, elbow{-.004f, 1.125f, .198f}, wrist{-.004f, .89f, .198f};
constexpr glm::vec3 hipJoint{0, .92f, legAside}, kneeJoint{0, .49f, legAside}, ankleJoint{0, .085f, legAside};
// These are the distances between the joints above: .92 - .49 and .49 - .085. They must change
// together with them.
constexpr float thighLength = .43f, shinLength = .405f;
constexpr glm::vec3 headSize{1.12f, 1.05f, 1.14f};

using turns::yawBy, turns::pitchBy, turns::rollBy;

glm::mat4 moved(const glm::vec3& way) {
    return glm::translate(glm::mat4(1), way);
}
// Rotates about a joint and moves the joint to `to`.
glm::mat4 carried(const glm::vec3& joint, const glm::vec3& to, const glm::mat4& turn) {
    return moved(to) * turn * moved(-joint);
}
glm::mat4 turned(const glm::vec3& joint, const glm::quat& turn) {
    return carried(joint, joint, glm::mat4_cast(turn));
}
glm::vec3 through(const glm::mat4& matrix, const glm::vec3& point) {
    return glm::vec3(matrix * glm::vec4(point, 1));
}
// The rightmost rotation applies first: he turns about his own axis and then leans, so the lean
// keeps its direction whatever the turn.
glm::quat upright(const Stance::Turn& turn) {
    return rollBy(-turn.left) * pitchBy(-turn.forward) * yawBy(turn.about);
}

// Right limbs are computed as left ones and then mirrored.
glm::mat4 mirrored(const glm::mat4& matrix) {
    constexpr glm::vec3 mirror{1, 1, -1};
    // Mirroring before and after the matrix keeps it a proper rotation, so it fits a mesh whose
    // right limbs are already mirrored.
    return glm::scale(glm::scale(glm::mat4(1), mirror) * matrix, mirror);
}

using Joints = std::array<glm::mat4, boneCount>;

// Fills three consecutive matrices in the order of the enum: upper arm, forearm, hand. They are
// relative to the chest, which place() applies later.
void placeArm(const Stance::Arm& arm, glm::mat4* bones) {
    static const glm::mat4 hanging = glm::inverse(spreadArm());
    const glm::mat4 upper = turned(shoulder, rollBy(arm.out) * pitchBy(arm.forward) * yawBy(arm.about));
    const glm::mat4 lower = upper * turned(elbow, pitchBy(arm.elbow));
    bones[0] = upper * hanging;
    bones[1] = lower * hanging;
    bones[2] = lower * turned(wrist, rollBy(-arm.hand)) * hanging;
}

// Inverse kinematics: places the foot at the requested ankle position and bends the knee in the requested direction. If
// the leg is too short, the foot stays attached to it.
void placeLeg(const Stance::Leg& leg, const glm::vec3& hip, glm::mat4* bones) {
    static const glm::mat4 hanging = glm::inverse(spreadLeg()), flat = glm::inverse(spreadFoot());
    const glm::vec3 way = leg.ankle - hip, down = glm::normalize(way);
    // The length stays 1 mm below that of the stretched leg, .835, so the knee never straightens
    // fully and keeps a direction.
    const float length = std::min(glm::length(way), thighLength + shinLength - .001f);
    constexpr float sockGives = .005f;
    // The ankle may move 5 mm further than the bones reach, which the sock hides. For a request at
    // .9, the ankle ends up at .834 + .005 = .839 from the hip.
    const glm::vec3 ankle = hip + std::min(glm::length(way), length + sockGives) * down;
    // By the law of cosines, this is the cosine of the angle at the hip between the thigh and the
    // line to the ankle. For a length of .7 it is .511 / .602 = .85, an angle of about 32 degrees.
    const float bend =
        (thighLength * thighLength + length * length - shinLength * shinLength) / (2 * thighLength * length);
    const glm::vec3 ahead = yawBy(leg.kneesOut) * glm::vec3(1, 0, 0);
    // The part of the knee's direction that is perpendicular to the leg. The leg must not point
    // exactly along `ahead`, or nothing would be left to normalise.
    const glm::vec3 front = glm::normalize(ahead - down * glm::dot(ahead, down));
    const glm::vec3 knee = hip + thighLength * (bend * down + std::sqrt(std::max(1 - bend * bend, 0.f)) * front);
    const glm::vec3 hinge = glm::cross(front, -down);
    // Builds the rotation of a bone from its upward direction and the hinge of the knee. Thigh and
    // shin share the hinge, so they bend in one plane without twisting.
    const auto along = [&](const glm::vec3& from, const glm::vec3& to) {
        const glm::vec3 up = glm::normalize(from - to);
        return glm::mat4(glm::mat3(glm::cross(up, hinge), up, hinge));
    };
    const glm::quat foot = yawBy(leg.toesOut);
    bones[0] = carried(hipJoint, hip, along(hip, knee)) * hanging;
    bones[1] = carried(kneeJoint, knee, along(knee, ankle)) * hanging;
    // The foot takes its direction from the stance and not from the shin, so it can stay flat
    // while the leg leans.
    bones[2] = carried(ankleJoint, ankle, glm::mat4_cast(foot * pitchBy(-leg.toeDown))) * flat;
    // The shadow lies on the ground below the foot, its centre 5.5 cm ahead of the ankle.
    constexpr float before = .055f;
    bones[3] = glm::scale(moved({ankle.x, 0, ankle.z}) * glm::mat4_cast(foot) * moved({before, 0, 0}), {.21f, 1, .12f});
}

}  // namespace

const glm::mat4& spreadArm() {
    static const glm::mat4 spread = turned(shoulder, rollBy(13));
    return spread;
}

const glm::mat4& spreadLeg() {
    static const glm::mat4 spread = turned(hipJoint, rollBy(4.5f));
    return spread;
}

const glm::mat4& spreadFoot() {
    // The foot follows the ankle of the spread leg but is only turned about the vertical axis, so
    // its sole stays level.
    static const glm::mat4 spread = carried(ankleJoint, through(spreadLeg(), ankleJoint), glm::mat4_cast(yawBy(14)));
    return spread;
}

// Treats a stance as a plain array of floats, so each member must consist of floats alone. Angles
// are mixed as numbers: halfway between 350 and 10 lies 180, not 0.
Stance Stance::mix(const Stance& a, const Stance& b, float share) {
    using Numbers = std::array<float, sizeof(Stance) / sizeof(float)>;
    auto mixed = std::bit_cast<Numbers>(a);
    const auto other = std::bit_cast<Numbers>(b);
    for (std::size_t i = 0; i < mixed.size(); ++i) mixed[i] += (other[i] - mixed[i]) * share;
    return std::bit_cast<Stance>(mixed);
}

Bones place(const Stance& stance, float turned) {
    Joints joints;
    const auto at = [&](Bone bone) -> glm::mat4& { return joints[std::size_t(bone)]; };
    const glm::mat4& hips = at(Bone::Hips) =
        carried(hipsMiddle, hipsMiddle + stance.hips, glm::mat4_cast(upright(stance.pelvis)));
    const glm::mat4& chest = at(Bone::Chest) = hips * captain::turned(chestMiddle, upright(stance.chest));
    // The head nods in the direction in which it is turned.
    const glm::quat looking = rollBy(-stance.head.left) * yawBy(stance.head.about) * pitchBy(-stance.head.forward);
    at(Bone::Head) = chest * carried(headJoint, headJoint, glm::scale(glm::mat4_cast(looking), headSize));

    placeArm(stance.arms[0], &at(Bone::LeftArm));
    placeArm(stance.arms[1], &at(Bone::RightArm));
    // The ankles are given in the space of the figure, not of the hips, so only the hip joint
    // follows the pelvis. For the right leg the hips are mirrored, as the leg is solved on the
    // left.
    placeLeg(stance.legs[0], through(hips, hipJoint), &at(Bone::LeftThigh));
    placeLeg(stance.legs[1], through(mirrored(hips), hipJoint), &at(Bone::RightThigh));
    for (int bone = int(Bone::RightArm); bone <= int(Bone::RightShadow); ++bone)
        joints[std::size_t(bone)] = mirrored(joints[std::size_t(bone)]);
    // The chest may be turned or tilted to one side, so it must not be mirrored with the arms. The
    // legs are already in place and are left out.
    for (const Bone first : {Bone::LeftArm, Bone::RightArm})
        for (int i = 0; i < 3; ++i)
            joints[std::size_t(first) + std::size_t(i)] = chest * joints[std::size_t(first) + std::size_t(i)];

    constexpr float radius = .11f;
    at(Bone::Ball) = carried({0, radius, 0}, stance.ball, glm::mat4_cast(pitchBy(-stance.spin)));
    // The shadow shrinks as the ball rises: .17 on the ground, .17 / 3.2 = .053 one metre above
    // it.
    const float small = .17f / (1 + 2.2f * std::max(stance.ball.y - radius, 0.f));
    at(Bone::BallShadow) = glm::scale(moved({stance.ball.x, 0, stance.ball.z}), {small, 1, small});
    at(Bone::WholeShadow) = glm::scale(moved({stance.hips.x, 0, stance.hips.z}), {.42f, 1, .52f});

    const float angle = glm::radians(turned), s = figureScale * std::sin(angle), c = figureScale * std::cos(angle);
    // At 0 degrees, forward becomes towards the viewer and his left becomes the viewer's right.
    // The determinant is negative because forward, up and left are left-handed axes and those of
    // the camera are right-handed.
    const glm::mat4 seen{{-s, 0, c, 0}, {0, figureScale, 0, 0}, {c, 0, s, 0}, {0, 0, 0, 1}};
    Bones bones;
    // After transposing, the three columns hold the upper three rows; the dropped last row is
    // always 0, 0, 0, 1.
    for (std::size_t i = 0; i < boneCount; ++i) bones[i] = glm::mat3x4(glm::transpose(seen * joints[i]));
    return bones;
}

}  // namespace korvale::captain
