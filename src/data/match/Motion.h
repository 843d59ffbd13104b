#pragma once

#include "data/match/Pose.h"

#include <cstdint>

namespace korvale {

// A step cycle has two steps: `phase` runs from 0 to 1 in it, and grows with the way.
inline float stepCycle(float speed) {
    return 1.45f + 0.43f * speed;
}

// The pose of who stands, walks or runs at so many metres a second. Who stands breathes by `seconds`.
Pose runPose(float phase, float speed, float seconds);

// Motions as the match data number them.
enum class Motion : std::uint8_t { Move, Kick, Header, Dive, Cheer, Catch };
inline constexpr Motion lastMotion = Motion::Catch;

// The run, and how the motion that began so many seconds ago changes it. Dives are to the left.
Pose motionPose(Motion motion, float seconds, const Pose& run);

// Seconds until a motion has given way to the run again, and how long before its begin it is prepared.
float motionDuration(Motion motion);
float motionBlendIn(Motion motion);

}  // namespace korvale
