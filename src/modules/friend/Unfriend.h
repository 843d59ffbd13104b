#pragma once

#include "runtime/base/Scope.h"

#include <cstdint>

namespace korvale {

// Ends a friendship if the player means it. The question goes with the scope.
void askToUnfriend(rt::Scope& scope, std::int32_t userId);

}  // namespace korvale
