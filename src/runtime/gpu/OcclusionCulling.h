#pragma once

#include "runtime/gpu/DrawList.h"

namespace rt::gpu {

// Writes to `out` what the GPU has to draw of a frame within `area`: nothing that lies below an opaque box, and the
// inside of large boxes apart from their edges, since it takes a shorter program.
void cullOccluded(const DrawList& list, const Rect& area, DrawList& out);

}  // namespace rt::gpu
