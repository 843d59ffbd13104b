#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/DisplayObject.h"

#include <cstddef>

namespace korvale {

// What has grown stands in rows on both sides of the stage of joy. Each comes in to its place from its side of the
// screen, `index` rows after the first one.
void slideRowIn(rt::Scope& scope, rt::DisplayObject& row, float place, std::size_t index);

}  // namespace korvale
