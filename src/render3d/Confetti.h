#pragma once

#include "render3d/Mesh.h"

namespace korvale {

// Confetti that falls in front of a goal, `sinceGoal` seconds after the ball went in. `end` is 1 or -1, the sign of the
// goal's x. Half of the pieces have `colour`.
Mesh confetti(float sinceGoal, float end, std::uint32_t colour);

}  // namespace korvale
