#pragma once

#include "data/match/Measures.h"

namespace korvale::server::match {

// The simulation advances by two frames per step.
inline constexpr float frameTime = 1.0f / frameRate;
inline constexpr int framesAStep = 2;
inline constexpr float stepTime = framesAStep * frameTime;

}  // namespace korvale::server::match
