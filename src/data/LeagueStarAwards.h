#pragma once

#include "runtime/base/Scope.h"

#include <functional>

namespace korvale {

// Asks which star awards of the career the player has already taken, and marks them in the table.
void requestClaimedStarAwards(rt::Scope& scope, std::function<void()> marked);

}  // namespace korvale
