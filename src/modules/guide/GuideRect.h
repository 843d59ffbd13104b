#pragma once

#include "ui/view/BaseView.h"

namespace korvale {

// A frame with four corners and two flags around the part that the player should press. The rest of the screen is
// dimmed.
class GuideRect : public BaseView {
public:
    GuideRect();

    void frame(const rt::Rect& target);  // in design coordinates; blocks touches outside
    // Marks an entry of a screen's menu, below the badges. Blocks no touches.
    void mark(const rt::DisplayObject& entry);
    // Removes the marks, then fades out the dimming. Blocks no touches.
    void fade();
    void remove();

    const rt::Rect& area() const { return area_; }
    rt::Signal<> missed;  // a touch outside the frame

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
