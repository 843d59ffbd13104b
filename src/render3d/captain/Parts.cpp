/*
 * Builds the skinned mesh of the figure from parts that are stacks of rings. For each part,
 * addPart samples the outline in rows, displaces the points by a relief, adjusts and spreads them,
 * blends them with neighbouring parts and passes them with bone weights to the SkinBuilder, which
 * then joins them into a grid. Reliefs and adjustments work in the hanging pose, fillets in the
 * spread one, so the order of these steps matters. Limbs are described for the left side only,
 * inside builder.pair. The ball and the shadows bypass addPart and write their vertices directly.
 */
#include "render3d/captain/Parts.h"

#include "render3d/Curves.h"
#include "render3d/captain/Body.h"
#include "render3d/captain/Charts.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <vector>

namespace korvale::captain {
namespace {

// The left side has positive z, so negating z swaps the sides in either direction.
constexpr glm::vec3 toOtherSide{1, 1, -1};

// An adjacent part that blends smoothly with this one.
struct Neighbour {
    // Surface and matrix are held by reference and must outlive the call of addPart that uses
    // them.
    const Surface& surface;
    float width;  // of the fillet
    const glm::mat4& spread;
    bool right = false;

    // Surfaces are described in the hanging pose, so the point is first taken back there: mirrored
    // for a right limb, then unspread. The spreads only rotate and shift, so the distance found
    // there also holds in the spread pose.
    float distance(const glm::vec3& place) const {
        const glm::vec3 own = right ? place * toOtherSide : place;
        return surface.distance(glm::vec3(glm::inverse(spread) * glm::vec4(own, 1)));
    }
    // The gradient of the distance, from central differences of 1 mm each way. The division by the
    // step is left out because only the direction is kept.
    glm::vec3 away(const glm::vec3& place) const {
        constexpr float near = .001f;
        glm::vec3 way;
        for (int i = 0; i < 3; ++i) {
            glm::vec3 step{};
            step[i] = near;
            way[i] = distance(place + step) - distance(place - step);
        }
        // The tiny upward term keeps the vector from being zero where all differences cancel, as
        // normalising would then divide by zero.
        return glm::normalize(way + glm::vec3(0, 1e-9f, 0));
    }
};

// Weights of two bones by height: only the first one below `from`, only the second one above `to`.
struct Joint {
    Bone first;
    float from;
    Bone second;
    float to;

    BoneWeights at(float height) const { return {first, second, smoothStep(from, to, height)}; }
};
// With the same bone on both sides the share has no effect, so the heights 0 and 1 are arbitrary.
constexpr Joint onlyOn(Bone bone) {
    return {bone, 0, bone, 1};
}

// It lives at namespace scope because parts and neighbours keep references to it.
constexpr glm::mat4 still(1);

struct Part {
    const Surface& surface;
    const Chart& chart;
    int sides, rows;
    Joint joint;
    // This lets one part bend at two joints although a vertex holds only two bones. The arm uses
    // the elbow (1.08 to 1.17) above one metre and the wrist (.87 to .91) below. At one metre both
    // give the forearm alone, so the switch leaves no jump; other joints used here must keep that
    // property.
    Joint lower = joint;  // for vertices below a height of one metre
    const glm::mat4& spread = still;
    std::vector<Neighbour> neighbours{};
    // Each flag adds two rows at that end of the outline, which fold the edge inwards.
    bool hemFirst = false, hemLast = false;
    float (*relief)(const glm::vec3& place, float turn) = nullptr;  // displacement outwards; `turn` in radians
    float lit = 1;                                   // the fraction of the relief that affects the normals
    glm::vec3 (*settle)(glm::vec3 place) = nullptr;  // an adjustment before the limbs are spread

    // `turn` is a fraction of a full turn, and `share` scales the relief: 1 for the real surface,
    // `lit` when normals are derived. The relief sees the place before `settle` moves it.
    glm::vec3 at(float turn, float height, float share) const {
        const Girth ring = surface.outline.at(height);
        glm::vec3 place = surface.place(turn, ring);
        if (relief) {
            const glm::vec3 out = place - surface.middle(ring);
            const float length = glm::length(out);
            // At a pointed end the ring shrinks to its middle and there is no outward direction,
            // so the relief is skipped.
            if (length > 1e-5f) place += share * relief(place, turn * twoPi) / length * out;
        }
        return settle ? settle(place) : place;
    }

    // The normal in the hanging pose, from the cross product of two short differences on the
    // displaced surface. The caller still has to rotate it by the spread.
    glm::vec3 normal(float turn, float height) const {
        const Outline& outline = surface.outline;
        const Girth ring = outline.at(height);
        // Outlines may run upwards or downwards; this sign makes the normals at both ends point
        // out of the part in either case.
        const float way = outline.last() > outline.first() ? 1.f : -1.f;
        const int axis = surface.alongFoot ? 0 : 1;
        // On a ring without width, neighbouring columns coincide and the cross product would
        // vanish, so the normal follows the axis of the part instead.
        if (ring.width < 1e-3f) {
            glm::vec3 end{};
            end[axis] = height == outline.first() ? -way : way;
            return end;
        }
        constexpr float aside = .002f, along = .001f;
        const glm::vec3 round = at(turn + aside, height, lit) - at(turn - aside, height, lit);
        const glm::vec3 down = at(turn, height + along, lit) - at(turn, height - along, lit);
        const glm::vec3 normal = glm::normalize(glm::cross(round, down));
        // The sign of the cross product depends on the direction of the outline, so it is
        // corrected to point away from the middle of the ring.
        return glm::dot(normal, surface.place(turn, ring) - surface.middle(ring)) < 0 ? -normal : normal;
    }
};

// Blends intersecting parts into a common surface.
void fillet(const std::vector<Neighbour>& neighbours, glm::vec3& place, glm::vec3& normal) {
    // Every neighbour is measured from the unblended point, so that the shift by one doesn't
    // change the influence of the next.
    const glm::vec3 from = place, skin = normal;
    for (const Neighbour& other : neighbours) {
        // This is 1 on the neighbour's surface and falls to 0 at the width of the fillet, both
        // inside and outside of it.
        const float near = 1 - std::abs(other.distance(from)) / other.width;
        if (near <= 0) continue;
        // The point moves along the bisector of both normals, which fills the crease. With a width
        // of .08 and perpendicular normals, a point on the other surface moves by .08 / 4 = .02;
        // with parallel normals it stays. Nearly opposite normals have no usable bisector and
        // cause no shift.
        const glm::vec3 away = other.away(from), between = skin + away;
        const float length = glm::length(between);
        if (length > 1e-3f)
            place +=
                between / length * (other.width / 4 * near * near * std::clamp(1 - glm::dot(skin, away), 0.f, 1.f));
        // Where the surfaces cross, `near` is 1 and the normal becomes the average of both. The
        // other part gets the same average there, which hides the seam in the lighting.
        normal = glm::normalize(glm::mix(normal, away, near / 2));
    }
}

void addPart(SkinBuilder& builder, const Part& part) {
    const Outline& outline = part.surface.outline;
    const std::vector<float> heights = outline.bands(part.rows);
    // The rotation alone, for directions. A spread doesn't scale, so it suits normals as well.
    const glm::mat3 turned(part.spread);
    struct Row {
        float height;
        float inwards = 0, back = 0, open = 1;
    };
    std::vector<Row> rows;
    // Both rows repeat the end ring: the edge 7 mm inwards, the inside 16 mm inwards and 3 cm back
    // into the garment, each darker than the last. Their order depends on the end, because the
    // grid joins consecutive rows. `back` is positive at the lower end of the part and negative at
    // the upper one, whichever way the outline runs.
    const auto hem = [&](float height, bool first) {
        const float back = (first == (outline.last() > outline.first())) ? .03f : -.03f;
        const Row edge{height, .007f, 0, .7f}, inside{height, .016f, back, .3f};
        if (first)
            rows.insert(rows.end(), {inside, edge});
        else
            rows.insert(rows.end(), {edge, inside});
    };
    if (part.hemFirst) hem(outline.first(), true);
    for (const float height : heights) rows.push_back({height});
    if (part.hemLast) hem(outline.last(), false);

    for (const Row& row : rows)
        for (int side = 0; side <= part.sides; ++side) {
            // There is one more column than sides, so that the last one can close the ring with
            // its own texture position.
            const float column = float(side) / float(part.sides), turn = part.surface.turn(column);
            const glm::vec3 hanging = part.at(turn, row.height, 1);
            glm::vec3 place(part.spread * glm::vec4(hanging, 1)), normal = turned * part.normal(turn, row.height);
            // Neighbours expect spread coordinates, so this follows the spread. It precedes the
            // shift of the hem, which thus starts from the blended edge and stays attached to it.
            fillet(part.neighbours, place, normal);
            if (row.inwards > 0) {
                const glm::vec3 out =
                    glm::normalize(hanging - part.surface.middle(part.surface.outline.at(row.height)));
                place += turned * (glm::vec3(0, row.back, 0) - row.inwards * out);
            }
            // It runs from 0 at the first height to 1 at the last, also for outlines that run
            // downwards. Hem rows share the texture row of their edge.
            const float down = (row.height - outline.first()) / (outline.last() - outline.first());
            builder.add(place, normal, part.chart.spot(column, down),
                        (row.height < 1 ? part.lower : part.joint).at(row.height), row.open);
        }
    // The grid is made of the vertices added last, so nothing else may be added between the rows
    // and this call.
    builder.addGrid(rows.size(), std::size_t(part.sides) + 1);
}

// Folds of up to about 6 mm, each group limited to a band of heights. A factor of 95 puts them 2π
// / 95, or 6.6 cm, apart. The angle enters only in whole multiples, so that the relief meets
// itself after a full turn.
float shirtRelief(const glm::vec3& p, float a) {
    const float aside = std::abs(p.z);
    return .0064f * gaussian(p.y - .965f, .065f) * std::sin(95 * p.y + 1.6f * std::sin(2 * a + .6f) + a) +
           .0062f * smoothStep(.09f, .17f, aside) * gaussian(p.y - 1.16f, .1f) * std::sin(78 * p.y - 58.5f * aside) +
           .006f * gaussian(p.y - .865f, .055f) * std::sin(6 * a + 1);
}

float sleeveRelief(const glm::vec3& p, float) {
    return .003f * gaussian(p.y - 1.25f, .05f) * std::sin(80 * p.y + 40 * p.x);
}

// The first term makes five waves round the leg that grow from nothing at .82 to full depth at
// .64. The second adds slanting creases near .8.
float shortsRelief(const glm::vec3& p, float a) {
    return .0055f * smoothStep(.82f, .64f, p.y) * std::sin(5 * a + 8 * p.y) +
           .003f * gaussian(p.y - .8f, .05f) * std::sin(70 * p.y + 30 * p.z);
}

// A negative relief: it hollows the outer side of the ear by up to 6 mm. Testing for positive z
// suffices as only the left ear is built.
float earRelief(const glm::vec3& p, float) {
    return p.z > .112f ? -.006f * gaussian(p.y - 1.697f, .02f) * gaussian(p.x + .007f, .012f) : 0;
}

// Taking the absolute value of z makes the face symmetrical, and one term with an offset yields
// both eyes or cheeks. `before` fades everything out towards the back of the head.
float faceRelief(const glm::vec3& p, float) {
    const float x = std::abs(p.z), y = p.y, before = smoothStep(.04f, .08f, p.x);
    if (before == 0) return 0;
    // The ridge rises slowly from 1.728 down to 1.664 and ends steeply between 1.656 and 1.643. In
    // between it stands out by the full 25 mm at the middle, while its width parameter grows from
    // 12.5 to 19.5 mm downwards.
    const float nose = .025f * gaussian(x, .0125f + .007f * smoothStep(1.7f, 1.655f, y)) *
                       smoothStep(1.728f, 1.664f, y) * smoothStep(1.643f, 1.656f, y);
    const float wings = .007f * gaussian(x - .014f, .009f) * gaussian(y - 1.657f, .009f);
    const float sockets = -.007f * gaussian(x - .043f, .022f) * gaussian(y - 1.704f, .015f);
    const float brows = .006f * gaussian(x - .036f, .032f) * gaussian(y - 1.735f, .012f);
    const float cheeks = .003f * gaussian(x - .058f, .03f) * gaussian(y - 1.66f, .02f);
    const float lips = .005f * gaussian(x, .024f) * gaussian(y - 1.612f, .012f);
    const float below = -.003f * gaussian(x, .024f) * gaussian(y - 1.592f, .008f);
    const float chin = .007f * gaussian(x, .024f) * gaussian(y - 1.571f, .013f);
    return before * (nose + wings + sockets + brows + cheeks + lips + below + chin);
}

// The neckline is lower at the front.
glm::vec3 cutNeck(glm::vec3 p) {
    // At the height of 1.5 a point with x = .1 sinks by .34 * .15 = 5.1 cm, while points behind x
    // = -.05 stay. Below 1.4 nothing moves.
    p.y -= .34f * std::max(0.f, p.x + .05f) * smoothStep(1.4f, 1.5f, p.y);
    return p;
}

// The legs of the shorts meet in the middle, so no separate seat is needed.
glm::vec3 meetInMiddle(glm::vec3 p) {
    // The shift towards z = 0 grows from nothing at .74 to 26 mm at .88, so the lower ends of the
    // legs remain apart.
    p.z -= .026f * smoothStep(.74f, .88f, p.y);
    return p;
}

void addLimbs(SkinBuilder& builder) {
    const Body& b = body();
    const glm::mat4 &arm = spreadArm(), &leg = spreadLeg(), &foot = spreadFoot();
    const std::vector<Neighbour> shirt{{b.shirt, .08f, still}};
    // The shirt follows the chest alone, so the sleeve passes to the chest at its top to stay
    // attached to it.
    const Joint sleeve{Bone::LeftArm, 1.36f, Bone::Chest, 1.47f};
    addPart(builder, {.surface = b.sleeve,
                      .chart = chart::sleeve,
                      .sides = 20,
                      .rows = 10,
                      .joint = sleeve,
                      .spread = arm,
                      .neighbours = shirt,
                      .hemLast = true,
                      .relief = sleeveRelief});
    const Joint elbow{Bone::LeftForearm, 1.08f, Bone::LeftArm, 1.17f};
    const Joint wrist{Bone::LeftHand, .87f, Bone::LeftForearm, .91f};
    // The arm and the palm share the wrist joint, so vertices of equal height move alike and no
    // gap opens when the hand bends.
    addPart(builder, {b.arm, chart::arm, 12, 10, elbow, wrist, arm});
    addPart(builder, {b.palm, chart::hand, 12, 7, wrist, wrist, arm});
    // The neighbour is the same surface mirrored, that is, the other leg of the shorts, so the two
    // legs are blended where they meet.
    addPart(builder, {.surface = b.shorts,
                      .chart = chart::shorts,
                      .sides = 22,
                      .rows = 9,
                      .joint = {Bone::LeftThigh, .72f, Bone::Hips, .9f},
                      .spread = leg,
                      .neighbours = {{b.shorts, .05f, leg, true}},
                      .hemLast = true,
                      .relief = shortsRelief,
                      .settle = meetInMiddle});
    const Joint knee{Bone::LeftShin, .44f, Bone::LeftThigh, .54f}, ankle{Bone::LeftFoot, .06f, Bone::LeftShin, .14f};
    addPart(builder, {b.knee, chart::leg, 14, 8, knee, knee, leg});
    addPart(builder, {b.sock, chart::sock, 16, 10, ankle, ankle, leg});
    // The collar and the boot name each other as neighbours with the same width, so both sides of
    // the crease are filled.
    addPart(builder, {.surface = b.collar,
                      .chart = chart::knit,
                      .sides = 16,
                      .rows = 5,
                      .joint = {Bone::LeftFoot, .08f, Bone::LeftShin, .15f},
                      .spread = foot,
                      .neighbours = {{b.boot, .045f, foot}},
                      .hemFirst = true});
    addPart(builder, {.surface = b.boot,
                      .chart = chart::boot,
                      .sides = 14,
                      .rows = 14,
                      .joint = onlyOn(Bone::LeftFoot),
                      .spread = foot,
                      .neighbours = {{b.collar, .045f, foot}}});
    addPart(builder, {.surface = b.ear,
                      .chart = chart::ear,
                      .sides = 10,
                      .rows = 7,
                      .joint = onlyOn(Bone::Head),
                      .relief = earRelief});
}

// The ball gets no ambient occlusion.
void addBall(SkinBuilder& builder) {
    const Body& b = body();
    const std::vector<float> heights = b.ball.outline.bands(12);
    constexpr int sides = 22;
    const glm::vec3 middle{0, .11f, 0};
    for (const float height : heights)
        for (int side = 0; side <= sides; ++side) {
            const float column = float(side) / sides;
            const glm::vec3 place = b.ball.place(b.ball.turn(column), b.ball.outline.at(height));
            const glm::vec3 normal = glm::normalize(place - middle);
            // Both bones are the ball's, so a share of 0 is enough. The brightness depends only on
            // the normal: 1 at the top and .82 - .18 = .64 at the bottom.
            builder.addFree({place, normal, chart::ball.spot(column, height / .22f), float(Bone::Ball),
                             float(Bone::Ball), 0, .82f + .18f * normal.y});
        }
    builder.addGrid(heights.size(), std::size_t(sides) + 1);
}

}  // namespace

void addShadows(SkinBuilder& builder) {
    float depth = -.012f;  // each shadow lies above the previous one
    // Each shadow is a square with corners at -1 and 1, which its bone scales to half its length
    // and width. The bones leave the vertical axis unscaled, so the small differences in depth
    // survive.
    for (const Bone bone : {Bone::WholeShadow, Bone::LeftShadow, Bone::RightShadow, Bone::BallShadow}) {
        for (const float f : {-1.f, 1.f})
            for (const float l : {-1.f, 1.f})
                builder.addFree({{f, depth, l},
                                 {0, 1, 0},
                                 chart::shadow.spot((l + 1) / 2, (f + 1) / 2),
                                 float(bone),
                                 float(bone),
                                 0,
                                 0});
        builder.addGrid(2, 2);
        depth += .002f;
    }
}

void addParts(SkinBuilder& builder) {
    const Body& b = body();
    addPart(builder, {.surface = b.shirt,
                      .chart = chart::shirt,
                      .sides = 36,
                      .rows = 22,
                      .joint = {Bone::Hips, 1, Bone::Chest, 1.2f},
                      .neighbours = {{b.sleeve, .08f, spreadArm()}, {b.sleeve, .08f, spreadArm(), true}},
                      .hemFirst = true,
                      .hemLast = true,
                      .relief = shirtRelief,
                      .settle = cutNeck});
    builder.pair([&] { addLimbs(builder); });
    // The band is outside the pair, so it exists on the left arm only. Its joint must equal that
    // of the sleeve, or the two would separate when the arm moves.
    addPart(builder, {.surface = b.band,
                      .chart = chart::band,
                      .sides = 20,
                      .rows = 3,
                      .joint = {Bone::LeftArm, 1.36f, Bone::Chest, 1.47f},
                      .spread = spreadArm(),
                      .neighbours = {{b.shirt, .08f, still}}});
    addPart(builder, {.surface = b.neck,
                      .chart = chart::neck,
                      .sides = 20,
                      .rows = 7,
                      .joint = {Bone::Chest, 1.5f, Bone::Head, 1.58f},
                      .neighbours = {{b.head, .09f, still}}});
    // The relief shapes the face fully, but only 45 percent of it enters the normals, which
    // softens the shading.
    addPart(builder, {.surface = b.head,
                      .chart = chart::head,
                      .sides = 36,
                      .rows = 24,
                      .joint = onlyOn(Bone::Head),
                      .neighbours = {{b.neck, .09f, still}},
                      .relief = faceRelief,
                      .lit = .45f});
    addBall(builder);
}

}  // namespace korvale::captain
