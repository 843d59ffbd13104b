#pragma once

#include "ui/view/BaseView.h"

#include <string_view>

namespace korvale {

// A speech bubble that points at something on the screen. The side is the one that carries its arrow: with Left it
// stands right of its target, unless the screen ends there.
class GuideLabel : public BaseView {
public:
    enum class Side { Left, Right, Up, Down };
    static Side sideOf(std::string_view name);  // "left", "right", "up", "down"

    GuideLabel();

    // The bubble comes to the layer's top. `ratio` is the arrow's place along its side, clockwise. Hidden while the
    // target isn't on the stage; it doesn't follow one that moves.
    void pointAt(rt::DisplayObject& target, rt::Container& layer, std::string_view markup, Side side = Side::Left,
                 float ratio = 0.5f, rt::Point offset = {});
    // At a place of the design.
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
