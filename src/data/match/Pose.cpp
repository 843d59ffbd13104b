#include "data/match/Pose.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numbers>

namespace korvale {

namespace {

struct Vec {
    float f, u, l;  // forward, up, left
};

Vec operator+(Vec a, Vec b) {
    return {a.f + b.f, a.u + b.u, a.l + b.l};
}
Vec operator-(Vec a, Vec b) {
    return {a.f - b.f, a.u - b.u, a.l - b.l};
}

// Rows of forward, up and left.
struct Turn {
    std::array<Vec, 3> rows{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}};

    Vec operator*(Vec v) const {
        const auto dot = [&](const Vec& r) { return r.f * v.f + r.u * v.u + r.l * v.l; };
        return {dot(rows[0]), dot(rows[1]), dot(rows[2])};
    }
    Turn operator*(const Turn& other) const {
        const Vec a = *this * Vec{other.rows[0].f, other.rows[1].f, other.rows[2].f};
        const Vec b = *this * Vec{other.rows[0].u, other.rows[1].u, other.rows[2].u};
        const Vec c = *this * Vec{other.rows[0].l, other.rows[1].l, other.rows[2].l};
        return {{{{a.f, b.f, c.f}, {a.u, b.u, c.u}, {a.l, b.l, c.l}}}};
    }
};

struct Angle {
    float sine, cosine;
    explicit Angle(float degrees)
        : sine(std::sin(degrees * std::numbers::pi_v<float> / 180)),
          cosine(std::cos(degrees * std::numbers::pi_v<float> / 180)) {}
};

Turn forward(float degrees) {  // what hangs swings forward
    const Angle a(degrees);
    return {{{{a.cosine, -a.sine, 0}, {a.sine, a.cosine, 0}, {0, 0, 1}}}};
}
Turn leftwards(float degrees) {  // what hangs swings to the left
    const Angle a(degrees);
    return {{{{1, 0, 0}, {0, a.cosine, a.sine}, {0, -a.sine, a.cosine}}}};
}
Turn about(float degrees) {  // what looks forward looks left
    const Angle a(degrees);
    return {{{{a.cosine, 0, -a.sine}, {0, 1, 0}, {a.sine, 0, a.cosine}}}};
}

// The joints of the standing figure; pairs are mirrored for the right side.
constexpr Vec hips{0, 0.95f, 0}, chest{0, 1.05f, 0}, neck{0, 1.51f, 0};
constexpr Vec shoulder{0, 1.385f, 0.19f}, elbow{0, 1.125f, 0.19f};
constexpr Vec hipJoint{0, 0.92f, 0.092f}, knee{0, 0.49f, 0.092f}, ankle{0, 0.085f, 0.092f};
// What can lie on the ground.
constexpr Vec heelPoint{-0.08f, 0, 0.092f}, ballPoint{0.145f, 0, 0.092f}, toePoint{0.2f, 0.012f, 0.092f};
constexpr Vec pelvisSide{0, 0.95f, 0.15f}, chestSide{0, 1.34f, 0.17f};

Vec onSide(Vec v, int side) {
    return {v.f, v.u, side == 0 ? v.l : -v.l};
}

struct Bone {
    Turn turn;
    Vec joint{0, 0, 0};  // in the standing figure
    Vec place{0, 0, 0};  // where that has come to

    Vec operator()(Vec point) const { return place + turn * (point - joint); }
    Bone child(Vec at, const Turn& own) const { return {turn * own, at, (*this)(at)}; }
};

using Skeleton = std::array<Bone, boneCount>;

Skeleton bend(const Pose& pose) {
    Skeleton s;
    s[0] = {leftwards(-pose.tilt) * forward(-pose.lean) * about(pose.turn), hips, {0, 0, 0}};
    s[1] = s[0].child(chest, forward(-pose.bend) * about(pose.twist));
    s[12] = s[1].child(neck, forward(-pose.nod));
    for (int side = 0; side < 2; ++side) {
        const std::size_t i = std::size_t(side), arm = 2 + 2 * i, thigh = 6 + 2 * i, foot = 10 + i;
        const float out = side == 0 ? 1.f : -1.f;
        s[arm] = s[1].child(onSide(shoulder, side), leftwards(out * pose.armOut[i]) * forward(pose.arm[i]));
        s[arm + 1] = s[arm].child(onSide(elbow, side), forward(pose.elbow[i]));
        s[thigh] = s[0].child(onSide(hipJoint, side), leftwards(out * pose.thighOut[i]) * forward(pose.thigh[i]));
        s[thigh + 1] = s[thigh].child(onSide(knee, side), forward(-pose.knee[i]));
        s[foot] = s[thigh + 1].child(onSide(ankle, side), forward(-pose.toe[i]));
    }
    return s;
}

// How far the lowest point lies below the hips.
float depth(const Skeleton& s) {
    float lowest = 0;
    for (int side = 0; side < 2; ++side) {
        for (const Vec& sole : {heelPoint, ballPoint, toePoint})
            lowest = std::min(lowest, s[10 + std::size_t(side)](onSide(sole, side)).u);
        lowest = std::min({lowest, s[0](onSide(pelvisSide, side)).u, s[1](onSide(chestSide, side)).u});
    }
    return -lowest;
}

using Numbers = std::array<float, sizeof(Pose) / sizeof(float)>;

}  // namespace

Pose Pose::mix(const Pose& a, const Pose& b, float share) {
    auto mixed = std::bit_cast<Numbers>(a);
    const auto other = std::bit_cast<Numbers>(b);
    for (std::size_t i = 0; i < mixed.size(); ++i) mixed[i] += (other[i] - mixed[i]) * share;
    return std::bit_cast<Pose>(mixed);
}

Pose Pose::mirrored() const {
    Pose other = *this;
    for (float* side : {&other.tilt, &other.turn, &other.twist}) *side = -*side;
    for (Pair* pair : {&other.thigh, &other.thighOut, &other.knee, &other.toe, &other.arm, &other.armOut, &other.elbow})
        std::swap((*pair)[0], (*pair)[1]);
    return other;
}

Bones placeBones(const Pose& pose, const Standing& standing) {
    const Skeleton skeleton = bend(pose);
    const float height = std::max(depth(skeleton) + pose.lift, pose.hips);
    const float c = std::cos(standing.facing) * figureScale, s = std::sin(standing.facing) * figureScale;
    Bones bones;
    for (std::size_t i = 0; i < boneCount; ++i) {
        const auto& [f, u, l] = skeleton[i].turn.rows;
        const Vec at = skeleton[i](Vec{0, 0, 0});
        bones[i] = {{{c * f.f - s * l.f, c * f.u - s * l.u, c * f.l - s * l.l, standing.x + c * at.f - s * at.l},
                     {-figureScale * u.f, -figureScale * u.u, -figureScale * u.l, -figureScale * (height + at.u)},
                     {s * f.f + c * l.f, s * f.u + c * l.u, s * f.l + c * l.l, standing.z + s * at.f + c * at.l}}};
    }
    return bones;
}

}  // namespace korvale
