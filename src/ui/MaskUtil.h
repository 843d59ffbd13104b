#pragma once

#include "engine/Shade.h"

namespace korvale {

// The one dimmer of the game's pop-ups.
struct MaskUtil {
    static Shade& instance() {
        static Shade shade{0.8f};
        return shade;
    }
};

}  // namespace korvale
