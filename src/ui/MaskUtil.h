#pragma once

#include "engine/ModalMask.h"

namespace korvale {

// The dimmer that all pop-up panels share.
struct MaskUtil {
    static ModalMask& instance() {
        static ModalMask mask{0.8f};
        return mask;
    }
};

}  // namespace korvale
