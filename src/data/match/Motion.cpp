/*
 * Computes a figure's pose at a moment, either from a formula for standing and running or from
 * short tables of key poses. runPose gives the base pose; motionPose then blends from it into a
 * motion's keys and back again, so the caller computes the run first and passes it in. Time is
 * counted in seconds from the motion's start and may be negative while a motion blends in.
 * motionDuration and motionBlendIn tell over which span motionPose can differ from the run.
 * Nothing is stored between calls.
 */
#include "data/match/Motion.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <span>

namespace korvale {
namespace {

// Takes whole turns instead of radians, so a phase from 0 to 1 is one full period and needs no
// wrapping.
float cosine(float turns) {
    return std::cos(turns * 2 * std::numbers::pi_v<float>);
}

// The slope is zero at both ends, so blends start and stop without a jerk: a share of 0.25 gives
// 0.16, 0.5 gives 0.5. Clamping lets callers pass times before or after the blend.
float eased(float share) {
    const float t = std::clamp(share, 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

constexpr Pose ready{.lean = 8,
                     .bend = 6,
                     .nod = -10,
                     .thigh = {24, 24},
                     .thighOut = {9, 9},
                     .knee = {34, 34},
                     .toe = {-10, -10},
                     .arm = {14, 14},
                     .armOut = {16, 16},
                     .elbow = {50, 50}};

// The style is scaled by s, which stops growing at 7 m/s; above that only the phase can make the
// legs go faster.
Pose run(float phase, float speed) {
    const float s = std::min(speed / 7, 1.f), wave = cosine(phase);
    Pose pose;
    pose.lean = 2 + 9 * s;
    pose.bend = 2 + 3 * s;
    pose.nod = -(3 + 8 * s);
    pose.turn = -7 * s * wave;
    // The twist is opposed to the turn of the hips. The chest inherits that turn, so at full speed
    // it ends up at -7 + 14 = 7 degrees times the wave, against the hips.
    pose.twist = (5 + 9 * s) * wave;
    // Twice the phase, because the body rises once per step. This is a lower limit for the hips,
    // so where it exceeds the reach of the legs the figure leaves the ground.
    pose.hips = 0.905f + 0.02f * s + 0.03f * s * cosine(2 * phase - 0.1f);
    for (std::size_t i = 0; i < 2; ++i) {
        // The right leg is half a cycle behind the left one.
        const float q = phase + 0.5f * float(i);
        // Swing stays within 0 and 1, which the fractional power below needs. Push is cut off at
        // 0, so that squaring it doesn't bend the knee a second time in the opposite half of the
        // cycle.
        const float swing = 0.5f + 0.5f * cosine(q - 0.78f), push = std::max(0.f, cosine(q - 0.3f));
        // At full speed the thigh moves between 18 + 44 = 62 and 18 - 44 = -26 degrees.
        pose.thigh[i] = 7 + 11 * s + (15 + 29 * s) * cosine(q);
        pose.knee[i] = 8 + 4 * s + (24 + 80 * s) * std::pow(swing, 1.4f) + (4 + 18 * s) * push * push;
        // The toe angle that cancels thigh, knee and lean, which leaves the sole level, within
        // what the ankle may bend.
        const float flat = std::clamp(pose.thigh[i] - pose.knee[i] - pose.lean, -24.f, 30.f);
        // 1 while the foot is on the ground, around q = 0.23, and 0 once the cosine falls to 0.4.
        // The toe goes from pointed to level with it.
        const float grounded = std::clamp(3 * cosine(q - 0.23f) - 1.2f, 0.f, 1.f);
        pose.toe[i] = std::lerp(8 + 20 * s, flat, grounded);
        // The minus sign swings each arm against the leg of its own side.
        pose.arm[i] = 4 * s - (14 + 32 * s) * cosine(q);
        pose.elbow[i] = 28 + 56 * s - 14 * s * cosine(q);
        pose.armOut[i] = 8 + 6 * s;
    }
    return pose;
}

// The keys of a clip must be in ascending order of time, as motionPose takes the first one that
// lies ahead.
struct Key {
    float at;
    Pose pose;
};

// The right foot kicks: its thigh goes from -34 degrees at 0.12 s through 24 to 84 at 0.34 s.
constexpr Key kick[]{
    {.12f,
     {.lean = 4,
      .tilt = -8,
      .turn = -16,
      .bend = -8,
      .twist = -28,
      .nod = 12,
      .thigh = {22, -34},
      .thighOut = {0, 12},
      .knee = {26, 98},
      .toe = {-4, 30},
      .arm = {30, -38},
      .armOut = {74, 26},
      .elbow = {18, 34}}},
    {.20f,
     {.lean = 4,
      .tilt = -8,
      .turn = 6,
      .bend = 6,
      .twist = 6,
      .nod = 18,
      .thigh = {10, 24},
      .thighOut = {0, 12},
      .knee = {18, 26},
      .toe = {-4, 38},
      .arm = {10, -20},
      .armOut = {62, 26},
      .elbow = {18, 34}}},
    {.34f,
     {.lean = -8,
      .tilt = -8,
      .turn = 22,
      .bend = 14,
      .twist = 26,
      .nod = 2,
      .thigh = {-6, 84},
      .thighOut = {0, 12},
      .knee = {8, 14},
      .toe = {22, 30},
      .arm = {-26, 24},
      .armOut = {44, 40},
      .elbow = {18, 34}}},
};
// The first key is at 0, so the crouch is reached by blending before the motion's start.
constexpr Key header[]{
    {0,
     {.lean = 18,
      .bend = 6,
      .nod = -10,
      .thigh = {48, 48},
      .thighOut = {9, 9},
      .knee = {78, 78},
      .toe = {-26, -26},
      .arm = {-40, -40},
      .armOut = {16, 16},
      .elbow = {50, 50}}},
    {.22f,
     {.lean = -12,
      .bend = -16,
      .nod = -14,
      .thigh = {-6, 4},
      .knee = {62, 46},
      .toe = {30, 30},
      .arm = {34, 34},
      .armOut = {58, 58},
      .elbow = {56, 56},
      .lift = .42f}},
    {.32f,
     {.lean = 4,
      .bend = 22,
      .nod = 16,
      .thigh = {34, 26},
      .knee = {44, 30},
      .toe = {30, 30},
      .arm = {-16, -16},
      .armOut = {48, 48},
      .elbow = {56, 56},
      .lift = .46f}},
};
constexpr Pose lying{.tilt = 90,
                     .bend = -6,
                     .nod = -12,
                     .thigh = {26, 50},
                     .thighOut = {0, 16},
                     .knee = {40, 70},
                     .toe = {34, 0},
                     .arm = {150, 140},
                     .armOut = {-4, 16},
                     .elbow = {6, 6},
                     .lift = .04f};
// Lying appears twice to keep the figure on the ground from 0.66 s to 1.5 s before it gets up.
constexpr Key dive[]{
    {.18f,
     {.tilt = 58,
      .bend = 4,
      .nod = -12,
      .thigh = {10, 46},
      .thighOut = {0, 16},
      .knee = {12, 66},
      .toe = {34, 0},
      .arm = {150, 128},
      .armOut = {0, 8},
      .elbow = {10, 16},
      .lift = .16f}},
    {.40f,
     {.tilt = 84,
      .bend = -6,
      .nod = -12,
      .thigh = {-8, 30},
      .thighOut = {0, 16},
      .knee = {16, 58},
      .toe = {34, 0},
      .arm = {174, 164},
      .armOut = {-4, 16},
      .elbow = {6, 6},
      .lift = .62f}},
    {.66f, lying},
    {1.5f, lying},
};
constexpr Pose crouched{.lean = 12,
                        .thigh = {40, 40},
                        .knee = {66, 66},
                        .toe = {-24, -24},
                        .arm = {-30, -30},
                        .armOut = {6, 6},
                        .elbow = {60, 60}};
constexpr Pose leaping{.lean = -6,
                       .bend = -8,
                       .nod = -14,
                       .thigh = {6, 44},
                       .knee = {34, 88},
                       .toe = {28, 28},
                       .arm = {158, 166},
                       .armOut = {-26, -16},
                       .elbow = {14, 10},
                       .lift = .34f};
constexpr Key cheer[]{
    {.20f, crouched},
    {.42f, leaping},
    {.70f, crouched},
    {.92f, leaping},
    {1.40f,
     {.lean = -2,
      .bend = -8,
      .nod = -14,
      .thigh = {4, 2},
      .thighOut = {9, 9},
      .knee = {6, 5},
      .arm = {158, 166},
      .armOut = {-26, -16},
      .elbow = {14, 10}}},
};

// Catching a high ball and pulling it down.
constexpr Key highCatch[]{
    {.10f,
     {.lean = -2,
      .bend = -6,
      .nod = -14,
      .thigh = {8, 8},
      .thighOut = {9, 9},
      .knee = {10, 10},
      .arm = {138, 138},
      .armOut = {-8, -8},
      .elbow = {16, 16}}},
    {.24f,
     {.lean = 2,
      .thigh = {14, 14},
      .thighOut = {9, 9},
      .knee = {20, 20},
      .arm = {80, 80},
      .armOut = {-4, -4},
      .elbow = {34, 34}}},
};

struct MotionClip {
    std::span<const Key> keys;
    float lead, back;  // seconds to blend from the run to the first pose, and from the last pose to the run
};

MotionClip motionClipOf(Motion motion) {
    switch (motion) {
        case Motion::Kick:
            return {kick, 0, .24f};
        case Motion::Header:
            return {header, .15f, .3f};
        case Motion::Dive:
            return {dive, 0, .7f};
        case Motion::Cheer:
            // Infinite, so the share of the run stays 0 and the last pose is held until the cheer
            // repeats.
            return {cheer, 0, std::numeric_limits<float>::infinity()};
        case Motion::Catch:
            return {highCatch, .2f, .3f};
        case Motion::Move:
            break;
    }
    // No keys: motionPose returns the run unchanged and the duration is 0.
    return {};
}

}  // namespace

Pose runPose(float phase, float speed, float seconds) {
    Pose standing = ready;
    // Breathing: the chest moves by 2 degrees either way, once in three seconds.
    standing.bend += 2 * cosine(seconds / 3);
    // Fully running from 1.4 m/s on; at 0.7 m/s it is half of each.
    return Pose::mix(standing, run(phase, speed), eased(speed / 1.4f));
}

Pose motionPose(Motion motion, float seconds, const Pose& run) {
    const MotionClip course = motionClipOf(motion);
    if (course.keys.empty()) return run;
    // The cheer repeats until the match goes on.
    constexpr float cheerDuration = 1.9f;
    const bool repeats = motion == Motion::Cheer && seconds >= cheerDuration;
    if (repeats) seconds = std::fmod(seconds, cheerDuration);
    // The first blend lasts from -lead to the first key. A catch at -0.05 s is halfway, as 0.15 of
    // 0.3 s have passed. A repeated cheer starts from its own last pose instead of the run: 2.0 s
    // becomes 0.1 s, halfway to the crouch.
    float from = repeats ? 0 : -course.lead;
    const Pose* before = repeats ? &course.keys.back().pose : &run;
    for (const Key& key : course.keys) {
        if (seconds < key.at) return Pose::mix(*before, key.pose, eased((seconds - from) / (key.at - from)));
        from = key.at;
        before = &key.pose;
    }
    // Past the last key the run takes over, and beyond `back` the clamped share leaves only the
    // run.
    return Pose::mix(*before, run, eased((seconds - from) / course.back));
}

// A kick takes 0.34 + 0.24 = 0.58 s. A cheer is infinite, so callers can't wait for its end.
float motionDuration(Motion motion) {
    const MotionClip course = motionClipOf(motion);
    return course.keys.empty() ? 0 : course.keys.back().at + course.back;
}

float motionBlendIn(Motion motion) {
    return motionClipOf(motion).lead;
}

}  // namespace korvale
