#pragma once

#include "runtime/display/Geometry.h"

namespace rt {

class DisplayObject;

struct PointerEvent {
    DisplayObject* target = nullptr;   // what lay under the pointer
    DisplayObject* current = nullptr;  // whose listeners are being told
    Point stage;                       // in stage coordinates
    bool stopped = false;
    void stop() { stopped = true; }  // objects further up aren't told
};

}  // namespace rt
