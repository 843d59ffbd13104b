#pragma once

#include "render3d/Mesh.h"

namespace korvale {

// Slips of paper that fall before a goal, so many seconds after the ball went in; `end` is 1 or -1 by the goal. Half of
// them have the scorers' colour.
Mesh confetti(float sinceGoal, float end, std::uint32_t colour);

}  // namespace korvale
