/*
 * Checks the captain's animation by following points of his body through the bones. Motion is
 * advanced in time, stance() gives the pose for a viewing angle, and place() turns it into bones.
 * Points known from the bind pose are then moved by single bones and compared with each other or
 * with the viewer's direction.
 */
#include "render3d/captain/Motion.h"

#include <glm/geometric.hpp>
#include <gtest/gtest.h>

#include <cstddef>
#include <utility>

namespace korvale::captain {
namespace {

constexpr float frameTime = 1.f / 15;

// With the vector on the left, each result is the dot product of the point with one column of the
// bone's matrix.
glm::vec3 seen(const Bones& bones, Bone bone, const glm::vec3& place) {
    return glm::vec4(place, 1) * bones[std::size_t(bone)];
}

// The left ankle in the bind pose.
glm::vec3 bindAnkle() {
    return glm::vec3(spreadLeg() * glm::vec4(0, .085f, .092f, 1));
}

TEST(Motion, FeetStayInPlaceWhenWeightShifts) {
    Motion motion;
    // The right ankle is the left one mirrored in z.
    const glm::vec3 left = bindAnkle(), right = left * glm::vec3(1, 1, -1);
    const Bones first = place(motion.stance(160), 160);
    for (float time = 0; time < 12; time += frameTime, motion.advance(frameTime)) {
        const Bones bones = place(motion.stance(160), 160);
        constexpr float tolerance = .001f;
        EXPECT_LT(glm::distance(seen(bones, Bone::LeftFoot, left), seen(first, Bone::LeftFoot, left)), tolerance)
            << time;
        EXPECT_LT(glm::distance(seen(bones, Bone::RightFoot, right), seen(first, Bone::RightFoot, right)), tolerance)
            << time;
    }
}

TEST(Motion, FeetStayAttachedWhileJuggling) {
    Motion motion;
    motion.juggle(160);
    const glm::vec3 right = bindAnkle() * glm::vec3(1, 1, -1);
    for (float time = 0; time < 5; time += frameTime, motion.advance(frameTime)) {
        const Bones bones = place(motion.stance(160), 160);
        // Both bones meet at the ankle, so they must carry this point to nearly the same place. A
        // larger gap would show the foot coming off the leg.
        EXPECT_LT(glm::distance(seen(bones, Bone::RightShin, right), seen(bones, Bone::RightFoot, right)), .008f)
            << time;
    }
}

TEST(Motion, FacesTheViewerFromMostAngles) {
    for (const float turned : {-100.f, -40.f, 0.f, 95.f, 160.f, 200.f, 520.f}) {
        Motion motion;
        motion.enter();
        motion.advance(3);
        const Bones bones = place(motion.stance(turned), turned);
        // The difference of two points removes the bone's translation and leaves the direction of
        // the face, which is +x in the bind pose. The viewer is towards +z.
        const glm::vec3 face = seen(bones, Bone::Head, {1, 1.7f, 0}) - seen(bones, Bone::Head, {0, 1.7f, 0});
        // A z of .9 allows about 26 degrees off the viewer, .5 allows 60. The looser limit applies
        // to 160, 200 and 520, which is 160 after a full turn.
        EXPECT_GT(glm::normalize(face).z, turned > 110 ? .5f : .9f) << turned;
    }
}

TEST(Motion, JugglesTowardsTheViewerAndTurnsBack) {
    Motion motion;
    motion.juggle(160);
    motion.advance(.5f);
    EXPECT_NEAR(motion.angle(160), 30, .1f);
    // The ball is close to his foot at each touch.
    float since = 0;
    for (const float until : {.98f, 1.54f, 2.72f}) {
        // Turns the listed times into steps of .98, .56 and 1.18 s. They count from the half
        // second that has already passed.
        motion.advance(until - std::exchange(since, until));
        const Stance stance = motion.stance(160);
        // The ankle of legs[1] has to be mirrored in z before it can be compared with the ball.
        const glm::vec3 ankle = stance.legs[1].ankle * glm::vec3(1, 1, -1);
        EXPECT_LT(glm::distance(stance.ball, ankle), .2f) << until;
    }
    motion.advance(2);
    EXPECT_EQ(motion.angle(160), 160);
    EXPECT_FALSE(motion.isQuick(0));
}

}  // namespace
}  // namespace korvale::captain
