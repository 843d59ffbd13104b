#pragma once

#include "runtime/display/Geometry.h"

namespace korvale::tarn {

class DisplayObject;

enum class TouchType { Move, Over, Out, Click, Down, Up };

// A touch of a node by the pointer. It goes on to the containers around it.
struct TouchEvent {
    TouchType type = TouchType::Move;
    rt::Point at;     // in the node that is being told
    rt::Point stage;  // on the stage
    DisplayObject *target = nullptr, *currentTarget = nullptr;
};

}  // namespace korvale::tarn
