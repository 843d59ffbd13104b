#pragma once

#include "runtime/base/Scope.h"

namespace korvale {

// Asks which star awards of the career the player has already taken, and marks them in the table.
void requestClaimedStarAwards(rt::Scope& scope, bool errorBox = true);

}  // namespace korvale
