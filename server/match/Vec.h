#pragma once

#include "data/match/Measures.h"

#include <algorithm>
#include <cmath>

namespace korvale::server::match {

// A position or direction in metres: `x` along the pitch, `z` across it. Not a library's type, because matches are
// reproduced from their seeds: the results must round the same way in every build.
struct Vec {
    float x = 0, z = 0;

    friend Vec operator+(Vec a, Vec b) { return {a.x + b.x, a.z + b.z}; }
    friend Vec operator-(Vec a, Vec b) { return {a.x - b.x, a.z - b.z}; }
    friend Vec operator-(Vec a) { return {-a.x, -a.z}; }
    friend Vec operator*(Vec a, float f) { return {a.x * f, a.z * f}; }
    Vec& operator+=(Vec b) { return *this = *this + b; }
};

inline float dot(Vec a, Vec b) {
    return a.x * b.x + a.z * b.z;
}
inline float cross(Vec a, Vec b) {
    return a.x * b.z - a.z * b.x;
}
inline float length(Vec a) {
    return std::sqrt(dot(a, a));
}
inline float distance(Vec a, Vec b) {
    return length(a - b);
}
inline Vec unit(Vec a, Vec otherwise = {1, 0}) {
    const float l = length(a);
    return l > 1e-4f ? a * (1 / l) : otherwise;
}
inline Vec across(Vec a) {
    return {-a.z, a.x};
}
inline Vec turned(Vec a, float radians) {
    const float c = std::cos(radians), s = std::sin(radians);
    return {c * a.x - s * a.z, s * a.x + c * a.z};
}
inline Vec mix(Vec a, Vec b, float share) {
    return a + (b - a) * share;
}
inline float mix(float a, float b, float share) {
    return a + (b - a) * share;
}
// A value that depends linearly on another one.
struct Linear {
    float base, slope;

    float operator()(float x) const { return base + slope * x; }
};
inline float smooth(float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

using pitch::halfLength, pitch::halfWidth, pitch::goalHalfWidth, pitch::goalHeight, pitch::areaLine;

}  // namespace korvale::server::match
