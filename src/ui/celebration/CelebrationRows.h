#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/DisplayObject.h"

#include <cstddef>

namespace korvale {

// Slides a row of the celebration stage in from the nearer side of the screen to x = `place`. Rows start one after
// another, in the order of `index`.
void slideRowIn(rt::Scope& scope, rt::DisplayObject& row, float place, std::size_t index);

}  // namespace korvale
