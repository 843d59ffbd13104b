#pragma once

#include "runtime/display/Geometry.h"

namespace korvale::tarn {

class DisplayObject;

enum class TouchType { Move, Over, Out, Click, Down, Up };

// A pointer event on a node. It is also emitted on the containers around the node.
struct TouchEvent {
    TouchType type = TouchType::Move;
    rt::Point at;     // relative to `currentTarget`
    rt::Point stage;  // on the stage
    DisplayObject *target = nullptr, *currentTarget = nullptr;
};

}  // namespace korvale::tarn
