#pragma once

#include "runtime/base/Scope.h"

#include <cstdint>

namespace korvale {

// Signs in for a missed day, for diamonds and after a confirmation. The calendar offers no such days yet.
void repairSign(rt::Scope& scope, std::int32_t date);

}  // namespace korvale
