#pragma once

#include <memory>

namespace korvale {

// Keeps every touch from the screen while at least one hold lives:
//     blocker_ = GuideMaskShape::hold();  …  blocker_.reset();
struct GuideMaskShape {
    [[nodiscard]] static std::shared_ptr<void> hold();
};

}  // namespace korvale
