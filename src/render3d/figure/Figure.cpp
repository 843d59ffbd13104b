/*
 * Builds the meshes that the figures share: one body and two kinds of hair. The body consists of
 * tubes of rings that overlap at the joints, so that stiff pieces can turn against each other
 * without a gap. The hair is a grid laid over the same rings that shape the head. The texture
 * ranges given to the tubes have to match the areas painted in Kit.cpp. Meshes are built on first
 * use and kept, so callers may hold the references.
 */
#include "render3d/figure/Figure.h"

#include "data/match/Pose.h"
#include "render3d/Curves.h"
#include "render3d/Strand.h"
#include "render3d/figure/Kit.h"
#include "render3d/figure/Occluder.h"
#include "render3d/figure/Tubes.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <initializer_list>
#include <numbers>

namespace korvale {
namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Adds the upper half of a ball at the joint, which closes the gap at every angle.
std::vector<Ring> withBall(float joint, float width, float depth, std::initializer_list<Ring> rings) {
    // The three rings follow a quarter circle: .72 up with .70 out and .27 up with .96 out both
    // lie about 1 radius from the joint. For the knee at .49, with .061 and .065, the radius is
    // .063 and the ball closes at .553.
    const float radius = (width + depth) / 2;
    std::vector<Ring> all{{joint + radius, 0, 0},
                          {joint + radius * .72f, width * .70f, depth * .70f},
                          {joint + radius * .27f, width * .96f, depth * .96f}};
    all.insert(all.end(), rings);
    return all;
}

// Half widths and depths of the head by height.
constexpr float headForward = .015f, headSquareness = 2.2f;
// The head's tube and headAt share these rings, so a changed ring moves the head and the scalp
// under the hair together. Heights have to rise strictly, because headAt searches them in order
// and divides by their differences.
constexpr Ring headRings[]{{1.53f, 0, 0},          {1.554f, .054f, .065f}, {1.607f, .089f, .106f},
                           {1.673f, .106f, .127f}, {1.756f, .110f, .131f}, {1.821f, .088f, .104f},
                           {1.867f, 0, 0}};

// Ambient occlusion of the trunk by arms and legs. The limbs themselves have none.
float openness(const FigureVertex& vertex) {
    constexpr Occluder shades[]{{{0, 1.36f, .235f}, {0, .88f, .27f}, .045f},
                                {{0, .86f, .092f}, {0, .1f, .092f}, .065f}};
    if (vertex.bone > float(bone::Chest)) return 1;
    float open = underSky(vertex.normal);
    // The occluders stand on the left only. Flipping the sign of z in both place and normal tests
    // the vertex against the right arm and leg too.
    for (const glm::vec3& side : {glm::vec3(1), glm::vec3(1, 1, -1)})
        for (const Occluder& shade : shades) open *= shade.over(vertex.place * side, vertex.normal * side);
    return open;
}

FigureMesh buildBody() {
    TubeBuilder b;
    // The lower part of the shirt is attached to the hips, the rest to the chest.
    constexpr Ring shirt[]{{.885f, .150f, .110f, 0}, {.875f, .188f, .152f, 0}, {1.01f, .171f, .124f, 0},
                           {1.13f, .163f, .116f},    {1.34f, .202f, .132f},    {1.43f, .200f, .118f},
                           {1.478f, .150f, .098f},   {1.515f, .080f, .082f},   {1.54f, .066f, .072f}};
    b.tube({.bone = bone::Chest,
            .sides = 10,
            .firstColumn = 0,
            .lastColumn = 92,
            .firstRow = 1,
            .lastRow = 47,
            .squareness = 2.5f,
            .startsInside = true},
           shirt);
    constexpr Ring seat[]{{.80f, 0, 0}, {.83f, .100f, .080f}, {.91f, .156f, .114f}};
    b.tube({.bone = bone::Hips, .sides = 8, .firstColumn = 12, .lastColumn = 80, .firstRow = 72, .lastRow = 56}, seat);
    for (const bone::Limbs& own : bone::limbs) {
        const float side = own.arm == bone::LeftArm ? 1.f : -1.f;
        const auto limb = [&](int bone, float aside, float column, float lastColumn, float row, float lastRow,
                              const std::vector<Ring>& rings, int sides = 8) {
            b.tube({.bone = bone,
                    .sides = sides,
                    .left = side * aside,
                    .firstColumn = column,
                    .lastColumn = lastColumn,
                    .firstRow = row,
                    .lastRow = lastRow},
                   rings);
        };
        // The last ring is narrower and .007 higher than the one before it, which turns the hem of
        // the shorts inwards and gives it an edge.
        limb(own.thigh, legAside, 2, 90, 52, 76,
             withBall(.92f, .078f, .094f,
                      {{.83f, .094f, .112f}, {.625f, .118f, .136f, -1, .01f}, {.632f, .070f, .080f}}));
        // The skin starts at .68, inside the shorts that end at .625, so no gap opens at the hem.
        // Its last ring is as wide as the ball of the next tube, which keeps the knee closed.
        limb(own.thigh, legAside, 96, 124, 30, 40, {{.68f, .084f, .094f}, {.56f, .070f, .076f}, {.49f, .061f, .065f}});
        limb(own.shin, legAside, 96, 124, 40, 44, withBall(.49f, .061f, .065f, {{.425f, .058f, .062f}}));
        limb(own.shin, legAside, 2, 44, 80, 103,
             {{.43f, .056f, .060f},
              {.438f, .069f, .074f},
              {.34f, .069f, .077f},
              {.20f, .050f, .055f},
              {.07f, .043f, .047f}});
        limb(own.arm, .19f, 94, 126, 3, 21,
             withBall(1.385f, .066f, .078f, {{1.23f, .078f, .086f}, {1.237f, .046f, .048f}}));
        limb(own.arm, .19f, 96, 124, 64, 70, {{1.265f, .051f, .054f}, {1.125f, .046f, .048f}});
        limb(own.forearm, .19f, 96, 124, 70, 86,
             withBall(1.125f, .046f, .048f, {{1.055f, .046f, .050f}, {.92f, .034f, .037f}}));
        limb(own.forearm, .19f, 96, 124, 90, 103,
             {{.93f, .031f, .035f}, {.895f, .038f, .048f}, {.83f, .037f, .052f}, {.789f, .027f, .038f}, {.777f, 0, 0}},
             6);
        limb(bone::Head, .11f, 50, 60, 92, 96, {{1.62f, 0, 0}, {1.664f, .015f, .024f}, {1.708f, 0, 0}}, 5);
        // The first number of a ring is a distance along the foot here, from -.094 to .210, and
        // not a height.
        constexpr Ring boot[]{{-.094f, 0, 0},        {-.076f, .040f, .048f}, {-.020f, .053f, .066f},
                              {.060f, .058f, .056f}, {.145f, .058f, .041f},  {.192f, .044f, .029f},
                              {.210f, 0, 0}};
        b.tube({.bone = own.foot,
                .sides = 8,
                .left = side * legAside,
                .firstColumn = 2,
                .lastColumn = 44,
                .firstRow = 106,
                .lastRow = 121,
                .squareness = 2.2f,
                .alongFoot = true},
               boot);
    }
    constexpr Ring neck[]{{1.49f, .062f, .066f}, {1.61f, .060f, .068f}};
    b.tube({.bone = bone::Head, .sides = 8, .firstColumn = 48, .lastColumn = 90, .firstRow = 126, .lastRow = 120},
           neck);
    b.tube({.bone = bone::Head,
            .sides = 10,
            .firstColumn = 48,
            .lastColumn = 90,
            .firstRow = 117,
            .lastRow = 79,
            .squareness = headSquareness,
            .forward = headForward},
           headRings);
    return b.finish(openness);
}

// Finds the half width and depth of the head at a height. Outside the rings both are zero, which
// isInHead takes as no head. Halfway between 1.673 and 1.756 the width is .108 + .012 = .120.
Ring headAt(float height) {
    for (std::size_t i = 1; i < std::size(headRings); ++i) {
        const Ring &a = headRings[i - 1], &b = headRings[i];
        if (height > b.height) continue;
        const float share = std::clamp((height - a.height) / (b.height - a.height), 0.f, 1.f);
        // Makes the head rounder than a linear interpolation between two rings.
        const float bulge = 0.012f * std::sin(share * pi);
        return {height, std::lerp(a.width, b.width, share) + bulge, std::lerp(a.depth, b.depth, share) + bulge};
    }
    return {height, 0, 0};
}

bool isInHead(const glm::vec3& place) {
    const Ring ring = headAt(place.y);
    if (ring.width <= 0) return false;
    const auto part = [](float way, float half) { return std::pow(std::abs(way) / half, headSquareness); };
    // Uses the same exponent and forward shift as the head's tube, so that the scalp follows its
    // outline. The check for zero width above also keeps `part` from dividing by zero.
    return part(place.x - headForward, ring.depth) + part(place.z, ring.width) < 1;
}

// The hair: a shell over the head from the whorl to the hairline, with its rim below the skin.
FigureMesh buildHair(int style) {
    constexpr int strands = 20, steps = 6;
    constexpr glm::vec3 middle{headForward, 1.73f, 0};
    const bool full = style == Kit::FullHair;
    std::array<glm::vec2, 8> hairline{{{0, 1.795f},
                                       {.25f, 1.785f},
                                       {.36f, 1.750f},
                                       {.44f, 1.690f},
                                       {.53f, 1.720f},
                                       {.62f, 1.690f},
                                       {.76f, 1.625f},
                                       {1, 1.600f}}};
    if (full)
        for (glm::vec2& place : hairline) place.y -= .01f;
    const Scalp scalp{middle, {-.035f, 1.86f, 0}, isInHead, hairline};
    // The distance of the hair from the skin. Short hair has .008 low on the head and up to .008 +
    // .016 + .018 = .042 at the front of the crown. The last step but one has three quarters of
    // its value, and the last one sinks .004 into the skin, so that no open edge shows.
    const auto thickness = [&](const glm::vec3& skin, int step) {
        if (step == steps) return -.004f;
        const float top = smoothStep(1.765f, 1.845f, skin.y), front = smoothStep(-.07f, .09f, skin.x);
        return (full ? .05f : .008f + top * (.016f + .018f * front)) * (step == steps - 1 ? .75f : 1);
    };
    TubeBuilder b;
    // Includes the end: 21 strands with 7 vertices each. The last strand has its own vertices so
    // that the texture coordinate can reach 1.
    for (int k = 0; k <= strands; ++k) {
        const Strand strand(scalp, float(k) / strands);
        for (int i = 0; i <= steps; ++i) {
            const glm::vec3 skin = strand.at(float(i) / steps), outwards = glm::normalize(skin - middle);
            b.add({skin + thickness(skin, i) * outwards, outwards, {float(k) / strands, float(i) / steps}, bone::Head});
        }
    }
    for (int k = 0; k < strands; ++k)
        for (int i = 0; i < steps; ++i) {
            // Vertices are stored strand by strand, so the neighbour on the next strand comes 7
            // later. For k = 2 and i = 3 the triangles are 17, 24, 25 and 17, 25, 18.
            const std::size_t a = std::size_t(k * (steps + 1) + i), beside = a + steps + 1;
            b.triangle(a, beside, beside + 1);
            b.triangle(a, beside + 1, a + 1);
        }
    return b.finish();
}

}  // namespace

const FigureMesh& figureBody() {
    static const FigureMesh body = buildBody();
    return body;
}

// The first call builds both styles. Any style but FullHair gets short hair, even Bald, so callers
// have to leave out bald figures themselves.
const FigureMesh& figureHair(int style) {
    static const FigureMesh shortHair = buildHair(Kit::ShortHair), fullHair = buildHair(Kit::FullHair);
    return style == Kit::FullHair ? fullHair : shortHair;
}

}  // namespace korvale
