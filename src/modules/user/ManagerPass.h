#pragma once

#include "ui/list/Drag.h"
#include "ui/view/BaseView.h"

namespace korvale {

// The pass that a manager wears round his neck. It drops in on its band, swings round its clip, and swings again when
// somebody has dragged it aside.
class ManagerPass final : public BaseView {
public:
    ManagerPass(rt::Clip& pass, rt::DisplayObject& band);

    void drop();

private:
    void turn();   // with the finger
    void swing();  // to the other side, then to rest

    rt::DisplayObject& band_;
    const float hangs_ = y();
    Drag drag_{content(), Drag::touchSlop, {1, 0}};
    float dragOrigin_ = 0;  // its turn when the finger came
    rt::Scope moving_;
};

}  // namespace korvale
