#pragma once

#include "data/match/Pose.h"

#include <cstdint>

namespace korvale {

// A cycle has two steps. `phase` runs from 0 to 1 in it and grows with the distance; this is the cycle's length in
// metres.
inline float stepCycle(float speed) {
    return 1.45f + 0.43f * speed;
}

// The pose of a player who stands, walks or runs at `speed` metres per second. `seconds` animates the breathing of a
// standing player.
Pose runPose(float phase, float speed, float seconds);

// Motions, numbered as in the match data.
enum class Motion : std::uint8_t { Move, Kick, Header, Dive, Cheer, Catch };
inline constexpr Motion lastMotion = Motion::Catch;

// Blends a motion that started `seconds` ago into the run. Dives are to the left.
Pose motionPose(Motion motion, float seconds, const Pose& run);

// Seconds from a motion's start until the run has resumed, and from the first movement to the motion's start.
float motionDuration(Motion motion);
float motionBlendIn(Motion motion);

}  // namespace korvale
