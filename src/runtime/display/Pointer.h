#pragma once

#include "runtime/display/Geometry.h"

namespace rt {

class DisplayObject;

struct PointerEvent {
    DisplayObject* target = nullptr;  // the object under the pointer
    Point stage;                      // in stage coordinates
    bool stopped = false;
    void stop() { stopped = true; }  // ends the bubbling
};

}  // namespace rt
