#pragma once

#include "runtime/display/Clip.h"

#include <string>

namespace korvale {

class BaseView;

// The edge or corner of a touch area that stays in place when it grows.
enum class Anchor {
    LeftTop,
    LeftBottom,
    LeftCentre,
    RightTop,
    RightBottom,
    RightCentre,
    TopCentre,
    BottomCentre,
    Centre
};

namespace UIUtil {

// Small parts take the pointer on a larger area than they show: `by` times the width and the height of what they
// hold now. A button's size follows the area.
inline constexpr rt::Point defaultGrowth{1.5f, 1.2f};
void enlargeHitArea(rt::Container& part, rt::Point by = defaultGrowth, Anchor anchor = Anchor::Centre);
void enlargeClip(rt::Clip& clip, rt::Point by = defaultGrowth, Anchor anchor = Anchor::Centre);  // what all frames hold
void enlargeButton(BaseView& button, rt::Point by = defaultGrowth, Anchor anchor = Anchor::Centre);

// A finger finds whatever is at least so wide and high; what shows less takes the pointer around it, too.
inline constexpr float minTouchSize = 64;
void ensureTouchSize(rt::Container& part);

void flashWhite(rt::DisplayObject& object);
void setGrey(rt::DisplayObject& object);
void setNormal(rt::DisplayObject& object);

std::string displayPath(const rt::DisplayObject* object);  // "stage.topLayer.panel.btn"

}  // namespace UIUtil
}  // namespace korvale
