#pragma once

#include "engine/ModalMask.h"

namespace korvale {

// The one dimmer of the game's pop-ups.
struct MaskUtil {
    static ModalMask& instance() {
        static ModalMask shade{0.8f};
        return shade;
    }
};

}  // namespace korvale
