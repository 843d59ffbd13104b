/*
 * Adds four fingers and a thumb to the captain's skin as tubes with rounded tips. fingerOf() bends
 * a chain of knuckles from a root, and addFinger() lays a ring of vertices around each knuckle and
 * joins the rings into a grid. Places are given for the arm before it is spread; spreadArm() is
 * applied as the vertices are added.
 */
#include "render3d/Curves.h"
#include "render3d/captain/Charts.h"
#include "render3d/captain/Parts.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include <cmath>
#include <vector>

namespace korvale::captain {
namespace {

struct Knuckle {
    glm::vec3 place;
    float radius;
};

// A tube along a line of knuckles, with a rounded tip.
void addFinger(SkinBuilder& builder, std::vector<Knuckle> knuckles, int sides) {
    // A copy, because push_back() below may move the vector's elements.
    const Knuckle last = knuckles.back();
    const glm::vec3 tip = glm::normalize(last.place - knuckles[knuckles.size() - 2].place) * last.radius;
    // Two more rings round the tip. At .6 of the radius a half sphere would be .8 wide, close to
    // the .78 here, and the last ring shrinks to a point.
    knuckles.push_back({last.place + .6f * tip, .78f * last.radius});
    knuckles.push_back({last.place + tip, 0});
    // The smaller matrix drops the translation, which must not affect normals.
    const glm::mat3 spread(spreadArm());
    for (std::size_t i = 0; i < knuckles.size(); ++i) {
        const glm::vec3 before = knuckles[i == 0 ? 0 : i - 1].place;
        const glm::vec3 along = glm::normalize(knuckles[std::min(i + 1, knuckles.size() - 1)].place - before);
        // A finger must not point straight along x, or the cross product is zero and can't be
        // normalised.
        const glm::vec3 across = glm::normalize(glm::cross(along, {1, 0, 0})), third = glm::cross(along, across);
        // Normals tilt towards the tip.
        const float leaning = i + 2 < knuckles.size() ? 0 : i + 1 < knuckles.size() ? .6f : 1;
        // The last vertex repeats the first to close the tube, which makes the `sides` + 1 columns
        // passed to addGrid().
        for (int side = 0; side <= sides; ++side) {
            const float turn = float(side) / float(sides) * twoPi;
            const glm::vec3 out = std::cos(turn) * across + std::sin(turn) * third;
            const glm::vec3 place = knuckles[i].place + knuckles[i].radius * out;
            // All vertices take their colour from the middle of the hand's area, and both bones
            // are the hand, so fingers move rigidly with it.
            builder.add(glm::vec3(spreadArm() * glm::vec4(place, 1)),
                        spread * glm::normalize(glm::mix(out, along, leaning)), chart::hand.spot(.5f, .5f),
                        {Bone::LeftHand, Bone::LeftHand, 0});
        }
    }
    builder.addGrid(knuckles.size(), std::size_t(sides) + 1);
}

// Each bone of a finger bends further towards the palm.
std::vector<Knuckle> fingerOf(const glm::vec3& root, float length, float radius, int index) {
    constexpr float inside = .03f;
    // The tube starts 3 cm above the root, inside the palm, which hides its open end.
    std::vector<Knuckle> knuckles{{root + glm::vec3(0, inside, 0), radius}, {root, radius}};
    constexpr struct { float length, radius; } bones[]{{.42f, 1}, {.32f, .94f}, {.26f, .84f}};
    // Degrees from straight down. Finger 0 bends by 8, 30 and 52, finger 3 by 17, 51 and 85, so
    // the hand curls more towards the last finger.
    float bent = 8 + 3 * float(index);
    for (const auto& bone : bones) {
        const float angle = glm::radians(bent);
        knuckles.push_back(
            {knuckles.back().place + length * bone.length * glm::vec3(0, -std::cos(angle), -std::sin(angle)),
             radius * bone.radius});
        bent += 22 + 4 * float(index);
    }
    return knuckles;
}

}  // namespace

void addFingers(SkinBuilder& builder) {
    // Equal to the offset of the palm in body(); the two must change together.
    constexpr float aside = .198f;
    builder.pair([&] {
        addFinger(builder, fingerOf({.0315f, .812f, aside}, .064f, .0105f, 0), 6);
        addFinger(builder, fingerOf({.0105f, .806f, aside}, .072f, .011f, 1), 6);
        addFinger(builder, fingerOf({-.0105f, .808f, aside}, .066f, .0105f, 2), 6);
        addFinger(builder, fingerOf({-.0305f, .816f, aside}, .052f, .0092f, 3), 6);
        // The thumb's knuckles are written out, since it leans forwards and inwards, while
        // fingerOf() bends within a plane of constant x.
        addFinger(builder,
                  {{{.02f, .872f, .194f}, .013f},
                   {{.04f, .852f, .188f}, .0135f},
                   {{.05f, .83f, .182f}, .0125f},
                   {{.052f, .806f, .178f}, .0105f}},
                  7);
    });
}

}  // namespace korvale::captain
