#pragma once

#include <memory>

namespace korvale {

// Blocks all pointer input while at least one of the returned handles exists:
//     blocker_ = GuideMaskShape::hold();  …  blocker_.reset();
struct GuideMaskShape {
    [[nodiscard]] static std::shared_ptr<void> hold();
};

}  // namespace korvale
