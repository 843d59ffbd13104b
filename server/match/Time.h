#pragma once

#include "data/match/Measures.h"

namespace korvale::server::match {

// Time goes in frames, the world in steps of two.
inline constexpr float frameTime = 1.0f / frameRate;
inline constexpr int framesAStep = 2;
inline constexpr float stepTime = framesAStep * frameTime;

}  // namespace korvale::server::match
