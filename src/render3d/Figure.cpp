/*
 * Builds the triangle meshes of a man's body and of two kinds of hair out of rings of points.
 * `tube` turns a list of rings into vertices, with places from `pointOf` and directions from
 * `normal`, then joins neighbouring rings by triangles. `triangle` reads the normals of vertices
 * that are already there and expects them unscaled, so the order is vertices, triangles, `finish`.
 * The meshes are built at the first request and shared from then on.
 */
#include "render3d/Mesh.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>

namespace korvale {

namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr float upLight = 0.75f;  // turns the lit half to where the camera is

// A cross-section of a part. Width and depth 0 shrink it to a point, which closes that end of the
// tube.
struct Ring {
    float height, width, depth;  // half of them
    // Negative takes the part's bone, so one tube can hang on two bones, as the shirt does.
    int bone = -1;               // another than its part's
    // Measured away from the body's middle line, so one list of rings fits both sides.
    float outwards = 0;
};

// Rings from one end of a part to the other, with the columns and rows that they take of the picture.
struct Part {
    int bone, sides;
    // Its sign also mirrors the part; 0 counts as the left side.
    float left = 0;  // of its middle
    float firstColumn, lastColumn, firstRow, lastRow;
    float squareness = 2;       // of a superellipse
    float forward = 0;          // of its lowest rings
    bool alongFoot = false;     // heights are lengths then
    bool startsInside = false;  // columns begin at the right side and the back comes first
};

struct Point {
    float f, u, l;
};

// Signed power for a superellipse: 2 leaves a sine or cosine as it is, more pushes the diagonals
// outwards. At 45° and a power of 2.5, .707 becomes .707^.8 = .758.
float rounded(float value, float power) {
    return std::copysign(std::pow(std::abs(value), 2 / power), value);
}

// The middles of the boot's rings, from the heel to the tip.
constexpr float footMiddles[]{.050f, .054f, .062f, .050f, .036f, .028f, .022f};

// `turn` runs from 0 to 1 round the ring. It starts at the outer side and goes forward, but a foot
// starts at the sole, and `startsInside` at the right, going behind. A foot can have no more rings
// than `footMiddles` has entries, as `index` picks one.
Point pointOf(const Part& part, const Ring& ring, std::size_t index, float turn) {
    const float c = rounded(std::cos(turn * 2 * pi), part.squareness);
    const float s = rounded(std::sin(turn * 2 * pi), part.squareness);
    const float side = part.left < 0 ? -1.f : 1.f;
    if (part.alongFoot) {
        // Flattens the sole onto the ground: the third ring would reach .062 - .066 = -.004 and is
        // raised to 0.
        const float up = footMiddles[index] - ring.depth * c;
        return {ring.height, std::max(up, 0.f), part.left + side * ring.width * s};
    }
    if (part.startsInside) return {part.forward - ring.depth * s, ring.height, -ring.width * c};
    return {ring.depth * s + part.forward, ring.height, part.left + side * (ring.width * c + ring.outwards)};
}

std::array<float, 3> across(Point a, Point b) {
    return {a.u * b.l - a.l * b.u, a.l * b.f - a.f * b.l, a.f * b.u - a.u * b.f};
}

class Builder {
public:
    FigureMesh mesh;

    void tube(const Part& part, std::span<const Ring> rings) {
        // One column more than sides: the last lies on the first, but needs its own texture
        // column.
        const std::size_t first = mesh.vertices.size(), columns = std::size_t(part.sides) + 1;
        std::vector<float> lengths{0};
        // Rows of the picture follow the length of the outline, with changes of width counted at
        // 30% so that a hem takes few rows: the shirt's first step is hypot(.010, .3 × .038) =
        // .015, not .039. The total is a divisor below, so the rings must not all coincide.
        for (std::size_t i = 1; i < rings.size(); ++i)
            lengths.push_back(lengths.back() + std::hypot(rings[i].height - rings[i - 1].height,
                                                          0.3f * (rings[i].width - rings[i - 1].width)));
        for (std::size_t i = 0; i < rings.size(); ++i)
            for (std::size_t k = 0; k < columns; ++k) {
                const float turn = float(k) / float(part.sides), along = lengths[i] / lengths.back();
                const Point p = pointOf(part, rings[i], i, turn);
                mesh.vertices.push_back({p.f,
                                         p.u,
                                         p.l,
                                         normal(part, rings, i, turn),
                                         {std::lerp(part.firstColumn, part.lastColumn, turn) / 128,
                                          std::lerp(part.firstRow, part.lastRow, along) / 128},
                                         float(rings[i].bone < 0 ? part.bone : rings[i].bone)});
            }
        for (std::size_t i = 0; i + 1 < rings.size(); ++i)
            for (std::size_t k = 0; k + 1 < columns; ++k) {
                const std::size_t a = first + i * columns + k, b = a + columns;
                triangle(a, a + 1, b + 1);
                triangle(a, b + 1, b);
            }
    }

    // Wound so that its front is where the normals point.
    void triangle(std::size_t a, std::size_t b, std::size_t c) {
        const auto &p = mesh.vertices[a], &q = mesh.vertices[b], &r = mesh.vertices[c];
        const auto n = across({q.forward - p.forward, q.up - p.up, q.left - p.left},
                              {r.forward - p.forward, r.up - p.up, r.left - p.left});
        // Rings that are points give triangles without area, which have no direction to test.
        if (std::hypot(n[0], n[1], n[2]) < 1e-7f) return;
        float facing = 0;
        // Without taking `upLight` out, the light from above could outvote the true direction of a
        // face that looks down.
        for (const FigureVertex* v : {&p, &q, &r})
            for (std::size_t i = 0; i < 3; ++i) facing += n[i] * (v->normal[i] - (i == 1 ? upLight : 0));
        if (facing > 0) std::swap(b, c);  // forward, up and left are a left-handed frame
        // Indices have 16 bits, so a mesh may hold 65536 vertices at the most.
        for (const std::size_t corner : {a, b, c}) mesh.indices.push_back(std::uint16_t(corner));
    }

    // All have some light from above.
    void finish() {
        for (FigureVertex& v : mesh.vertices) {
            const float length = std::hypot(v.normal[0], v.normal[1], v.normal[2]);
            for (float& n : v.normal) n /= std::max(length, 1e-6f);
        }
    }

private:
    // Away from the ring's middle, leaning by the part's outline; not normalised yet.
    static std::array<float, 3> normal(const Part& part, std::span<const Ring> rings, std::size_t i, float turn) {
        const std::size_t before = i == 0 ? 0 : i - 1, after = std::min(i + 1, rings.size() - 1);
        // A point has no direction round it, so it gets a small size here. `outwards` stays 0,
        // which keeps the ring centred on `middle` below.
        const Ring fat{rings[i].height, std::max(rings[i].width, 0.01f), std::max(rings[i].depth, 0.01f)};
        const Point a = pointOf(part, fat, i, turn - 0.01f), b = pointOf(part, fat, i, turn + 0.01f);
        const Point low = pointOf(part, rings[before], before, turn), high = pointOf(part, rings[after], after, turn);
        // The direction round the ring crossed with the one along the part is square to the
        // surface. Its sign depends on the mirroring and the order of the rings, so `out` settles
        // it.
        const auto n = across({b.f - a.f, b.u - a.u, b.l - a.l}, {high.f - low.f, high.u - low.u, high.l - low.l});
        const Point middle = part.alongFoot ? Point{rings[i].height, footMiddles[i], part.left}
                                            : Point{part.forward, rings[i].height, part.left};
        const Point here = pointOf(part, fat, i, turn);
        const float length = std::max(std::hypot(n[0], n[1], n[2]), 1e-9f);
        const float out =
            n[0] * (here.f - middle.f) + n[1] * (here.u - middle.u) + n[2] * (here.l - middle.l) < 0 ? -1.f : 1.f;
        return {out * n[0] / length, out * n[1] / length + upLight, out * n[2] / length};
    }
};

// The upper half of a ball round a joint closes it at every angle.
std::vector<Ring> withBall(float joint, float width, float depth, std::initializer_list<Ring> rings) {
    // The factors .72 and .70, then .27 and .96, lie nearly on a unit circle. For the thigh the
    // radius is (.078 + .094) / 2 = .086, so its top is at 1.006.
    const float radius = (width + depth) / 2;
    std::vector<Ring> all{{joint + radius, 0, 0},
                          {joint + radius * .72f, width * .70f, depth * .70f},
                          {joint + radius * .27f, width * .96f, depth * .96f}};
    all.insert(all.end(), rings);
    return all;
}

// Half widths and depths of the head by height.
constexpr Ring headRings[]{{1.53f, 0, 0},          {1.554f, .054f, .065f}, {1.607f, .089f, .106f},
                           {1.673f, .106f, .127f}, {1.756f, .110f, .131f}, {1.821f, .088f, .104f},
                           {1.867f, 0, 0}};

FigureMesh buildBody() {
    Builder b;
    // Shirt: its lower part hangs on the hips, the rest on the chest.
    constexpr Ring shirt[]{{.885f, .150f, .110f, 0}, {.875f, .188f, .152f, 0}, {1.01f, .171f, .124f, 0},
                           {1.13f, .163f, .116f},    {1.34f, .202f, .132f},    {1.43f, .200f, .118f},
                           {1.478f, .150f, .098f},   {1.515f, .080f, .082f},   {1.54f, .066f, .072f}};
    b.tube({.bone = 1,
            .sides = 10,
            .firstColumn = 0,
            .lastColumn = 92,
            .firstRow = 1,
            .lastRow = 47,
            .squareness = 2.5f,
            .startsInside = true},
           shirt);
    // Closes the body from below and reaches past the shirt's hem, up to .91.
    constexpr Ring seat[]{{.80f, 0, 0}, {.83f, .100f, .080f}, {.91f, .156f, .114f}};
    b.tube({.bone = 0, .sides = 8, .firstColumn = 12, .lastColumn = 80, .firstRow = 72, .lastRow = 56}, seat);
    for (const float side : {1.f, -1.f}) {
        // Left arm 2 and 3, right arm 4 and 5, left leg 6 and 7, right leg 8 and 9; 12 is the
        // head. Both sides read the same area of the picture.
        const int arm = side > 0 ? 2 : 4, thigh = side > 0 ? 6 : 8, foot = side > 0 ? 10 : 11;
        const auto limb = [&](int bone, float left, float column, float lastColumn, float row, float lastRow,
                              const std::vector<Ring>& rings, int sides = 8) {
            b.tube({.bone = bone,
                    .sides = sides,
                    .left = side * left,
                    .firstColumn = column,
                    .lastColumn = lastColumn,
                    .firstRow = row,
                    .lastRow = lastRow},
                   rings);
        };
        limb(thigh, .092f, 2, 90, 52, 76,
             withBall(.92f, .078f, .094f,
                      {{.83f, .094f, .112f}, {.625f, .118f, .136f, -1, .01f}, {.632f, .070f, .080f}}));
        limb(thigh, .092f, 96, 124, 30, 40, {{.68f, .084f, .094f}, {.56f, .070f, .076f}, {.49f, .061f, .065f}});
        // The ball has the size of the thigh's last ring, so the knee stays closed when it bends.
        limb(thigh + 1, .092f, 96, 124, 40, 44, withBall(.49f, .061f, .065f, {{.425f, .058f, .062f}}));
        limb(thigh + 1, .092f, 2, 44, 80, 103,
             {{.43f, .056f, .060f},
              {.438f, .069f, .074f},
              {.34f, .069f, .077f},
              {.20f, .050f, .055f},
              {.07f, .043f, .047f}});
        limb(arm, .19f, 94, 126, 3, 21,
             withBall(1.385f, .066f, .078f, {{1.23f, .078f, .086f}, {1.237f, .046f, .048f}}));
        limb(arm, .19f, 96, 124, 64, 70, {{1.265f, .051f, .054f}, {1.125f, .046f, .048f}});
        limb(arm + 1, .19f, 96, 124, 70, 86,
             withBall(1.125f, .046f, .048f, {{1.055f, .046f, .050f}, {.92f, .034f, .037f}}));
        limb(arm + 1, .19f, 96, 124, 90, 103,
             {{.93f, .031f, .035f}, {.895f, .038f, .048f}, {.83f, .037f, .052f}, {.789f, .027f, .038f}, {.777f, 0, 0}},
             6);
        limb(12, .11f, 50, 60, 92, 96, {{1.62f, 0, 0}, {1.664f, .015f, .024f}, {1.708f, 0, 0}}, 5);
        constexpr Ring boot[]{{-.094f, 0, 0},        {-.076f, .040f, .048f}, {-.020f, .053f, .066f},
                              {.060f, .058f, .056f}, {.145f, .058f, .041f},  {.192f, .044f, .029f},
                              {.210f, 0, 0}};
        b.tube({.bone = foot,
                .sides = 8,
                .left = side * .092f,
                .firstColumn = 2,
                .lastColumn = 44,
                .firstRow = 106,
                .lastRow = 121,
                .squareness = 2.2f,
                .alongFoot = true},
               boot);
    }
    // Both ends are open and lie inside the shirt and the head.
    constexpr Ring neck[]{{1.49f, .062f, .066f}, {1.61f, .060f, .068f}};
    b.tube({.bone = 12, .sides = 8, .firstColumn = 48, .lastColumn = 90, .firstRow = 126, .lastRow = 120}, neck);
    b.tube({.bone = 12,
            .sides = 10,
            .firstColumn = 48,
            .lastColumn = 90,
            .firstRow = 117,
            .lastRow = 79,
            .squareness = 2.2f,
            .forward = .015f},
           headRings);
    b.finish();
    // A member isn't moved out by itself on return; without the move the mesh would be copied.
    return std::move(b.mesh);
}

// Size of the head at a height, from the two rings around it. At 1.7145, halfway from 1.673 to
// 1.756, the width is .108 + .012 = .120. Heights outside the rings give 0.
Ring headAt(float height) {
    for (std::size_t i = 1; i < std::size(headRings); ++i) {
        const Ring &a = headRings[i - 1], &b = headRings[i];
        if (height > b.height) continue;
        const float share = std::clamp((height - a.height) / (b.height - a.height), 0.f, 1.f);
        // Between two rings a head is rounder than their straight line.
        const float bulge = 0.012f * std::sin(share * pi);
        return {height, std::lerp(a.width, b.width, share) + bulge, std::lerp(a.depth, b.depth, share) + bulge};
    }
    return {height, 0, 0};
}

// A shell from the crown to the hairline, whose rim is tucked under the skin.
FigureMesh buildHair(int style) {
    struct Cut {
        float front, ear, nape, thickness;
    };
    const Cut cut = style == 2 ? Cut{1.79f, 1.71f, 1.57f, .055f} : Cut{1.80f, 1.69f, 1.59f, .018f};
    constexpr int sides = 12, rows = 6;
    // Both must match the head's top ring and its `forward`, or the hair would sit beside the
    // skull.
    constexpr float crown = 1.867f, forward = .015f;
    Builder b;
    for (int row = 0; row <= rows; ++row)
        for (int k = 0; k <= sides; ++k) {
            const float turn = float(k) / sides * 2 * pi;  // 0: forward
            const float f = std::cos(turn), l = std::sin(turn);
            // Blends by f². At 60° from the front f² is .25, which for short hair gives 1.69 + .25
            // × .11 = 1.7175.
            const float line = f > 0 ? std::lerp(cut.ear, cut.front, f * f) : std::lerp(cut.ear, cut.nape, f * f);
            const float share = float(row) / rows, swing = std::sin(share * pi / 2);
            // Rows lie closer together near the crown: row 3 of 6 is 29% of the way down, not 50%.
            // The last takes the line itself, free of rounding.
            const float height = row == rows ? line : std::lerp(crown, line, 1 - std::cos(share * pi / 2));
            const Ring ring = headAt(height);
            // At the crown, 0 lets the shell close in a point. At the rim, -.012 takes back the
            // largest bulge that `headAt` can add.
            const float over = row == rows ? -.012f : cut.thickness * (row == 0 ? 0 : 1);
            const float up = row == rows ? 0 : cut.thickness * (1 - swing);
            const float width = std::max(ring.width + over, 0.f), depth = std::max(ring.depth + over, 0.f);
            b.mesh.vertices.push_back({forward + depth * rounded(f, 2.2f),
                                       height + up,
                                       width * rounded(l, 2.2f),
                                       {f * swing, 1 - swing + upLight, l * swing},
                                       {float(k) / sides, share},
                                       12});
        }
    for (int row = 0; row < rows; ++row)
        for (int k = 0; k < sides; ++k) {
            const std::size_t a = std::size_t(row * (sides + 1) + k), below = a + sides + 1;
            b.triangle(a, a + 1, below + 1);
            b.triangle(a, below + 1, below);
        }
    b.finish();
    return std::move(b.mesh);
}

}  // namespace

// Built at the first call and kept until the program ends, so the reference may be stored.
const FigureMesh& figureBody() {
    static const FigureMesh body = buildBody();
    return body;
}

const FigureMesh& figureHair(int style) {
    // The first call builds both; a style other than 2 gets the short hair.
    static const FigureMesh shortHair = buildHair(1), fullHair = buildHair(2);
    return style == 2 ? fullHair : shortHair;
}

}  // namespace korvale
