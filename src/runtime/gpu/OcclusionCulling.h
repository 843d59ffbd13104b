#pragma once

#include "runtime/gpu/DrawList.h"

namespace rt::gpu {

// Writes to `out` what has to be drawn within `area`. Skips everything below opaque boxes, and separates the interiors
// of large boxes from their edges, because they can use a faster program.
void cullOccluded(const DrawList& list, const Rect& area, DrawList& out);

}  // namespace rt::gpu
