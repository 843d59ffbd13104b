#pragma once

#include "ui/view/BaseView.h"

#include <functional>

namespace korvale {

// Told when screens or panels come or go: what is framed may have gone with them, or lie beneath.
void whenSightChanges(rt::Scope& scope, const std::function<void()>& told);

// The frame around what the player should press: a pitch with four corners and two flags, and all around it in the
// shade.
class GuideRect : public BaseView {
public:
    GuideRect();

    // In design units. Without a dim every touch is free; with it only those inside the frame are.
    void frame(const rt::Rect& target, bool dims = true);
    // Only the shade remains; it goes by itself, and keeps nobody from anything.
    void fade();
    void remove();

    const rt::Rect& area() const { return area_; }
    rt::Signal<> missed;  // a touch in the shade

private:
    void showMarks(bool shown);

    std::shared_ptr<rt::Shape> shade_ = rt::make<rt::Shape>();
    rt::Clip &leftTop_ = clip("leftTop"), &rightTop_ = clip("rightTop"), &leftBottom_ = clip("leftBottom"),
             &rightBottom_ = clip("rightBottom");
    rt::Rect area_;
    rt::Scope fading_;
};

}  // namespace korvale
