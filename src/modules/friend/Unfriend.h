#pragma once

#include "runtime/base/Scope.h"

#include <cstdint>

namespace korvale {

// Asks for confirmation, then ends the friendship. The question closes when the scope ends.
void askToUnfriend(rt::Scope& scope, std::int32_t userId);

}  // namespace korvale
