#pragma once

#include "ui/view/BaseView.h"

#include <string_view>

namespace korvale {

// A speech bubble that points at something on the screen. `Side` is the side of the bubble that has the arrow: with
// Left, the bubble is on the right of its target.
class GuideLabel : public BaseView {
public:
    enum class Side { Left, Right, Up, Down };
    static Side sideOf(std::string_view name);  // "left", "right", "up", "down"

    GuideLabel();

    // Adds the bubble to the top of `layer`. `ratio`, 0 to 1, is the position of the arrow along its side, clockwise.
    // The bubble is hidden while the target isn't on the stage, but doesn't follow it.
    void pointAt(rt::DisplayObject& target, rt::Container& layer, std::string_view markup, Side side = Side::Left,
                 float ratio = 0.5f, rt::Point offset = {});
    // Points at a rectangle in design coordinates.
    void pointAt(const rt::Rect& target, rt::Container& layer, std::string_view markup, Side side = Side::Left,
                 float ratio = 0.5f, rt::Point offset = {});

private:
    rt::Rect plateOf(Side side, float ratio) const;
    void arrange(Side side, const rt::Rect& plate);

    rt::TextField& words_ = text("txtContent");
    rt::DisplayObject &plate_ = part("mcBg"), &arrow_ = part("mcArrow");
    rt::Scope target_;
};

}  // namespace korvale
