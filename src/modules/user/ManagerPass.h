#pragma once

#include "ui/list/Drag.h"
#include "ui/view/BaseView.h"

namespace korvale {

// A manager's pass on a lanyard. It drops in and swings, and swings again after it has been dragged.
class ManagerPass final : public BaseView {
public:
    ManagerPass(rt::Clip& pass, rt::DisplayObject& band);

    void drop();

private:
    void turn();   // follows the finger
    void swing();  // to the other side, then back to rest

    rt::DisplayObject& band_;
    const float restY_ = y();
    Drag drag_{content(), Drag::touchSlop, {1, 0}};
    float dragOrigin_ = 0;  // rotation when the finger was pressed
    rt::Scope moving_;
};

}  // namespace korvale
