#pragma once

#include "ui/view/BaseView.h"

namespace korvale {

// The frame around what the player should press: a pitch with four corners and two flags, and all around it in the
// shade.
class GuideRect : public BaseView {
public:
    GuideRect();

    void frame(const rt::Rect& target);  // in design units; only touches inside are free
    // A part of a screen's menu, beneath the badges there. It keeps nobody from anything.
    void mark(const rt::DisplayObject& entry);
    // Only the shade remains; it goes by itself, and keeps nobody from anything.
    void fade();
    void remove();

    const rt::Rect& area() const { return area_; }
    rt::Signal<> missed;  // a touch in the shade

private:
    void lay(const rt::Rect& target, bool dims);
    void showMarks(bool shown);

    std::shared_ptr<rt::Shape> shade_ = rt::make<rt::Shape>();
    rt::Clip &leftTop_ = clip("leftTop"), &rightTop_ = clip("rightTop"), &leftBottom_ = clip("leftBottom"),
             &rightBottom_ = clip("rightBottom");
    rt::Rect area_;
    rt::Scope fading_;
};

}  // namespace korvale
