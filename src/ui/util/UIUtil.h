#pragma once

#include "runtime/display/Clip.h"

#include <string>

namespace korvale {

class BaseView;

// The edge or corner of a touch area that stays in place when the area is enlarged.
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

// These enlarge the touch areas of small objects: to the size of their content, multiplied by `by`. A button's size is
// set to its touch area.
inline constexpr rt::Point defaultGrowth{1.5f, 1.2f};
void enlargeHitArea(rt::Container& part, rt::Point by = defaultGrowth, Anchor anchor = Anchor::Centre);
// Counts the content of all frames, not only of the current one.
void enlargeClip(rt::Clip& clip, rt::Point by = defaultGrowth, Anchor anchor = Anchor::Centre);
void enlargeButton(BaseView& button, rt::Point by = defaultGrowth, Anchor anchor = Anchor::Centre);

// Smaller touch areas are hard to hit; ensureTouchSize() enlarges them to this width and height.
inline constexpr float minTouchSize = 64;
void ensureTouchSize(rt::Container& part);

void flashWhite(rt::DisplayObject& object);
void setGrey(rt::DisplayObject& object);
void setNormal(rt::DisplayObject& object);

std::string displayPath(const rt::DisplayObject* object);  // "stage.topLayer.panel.btn"

}  // namespace UIUtil
}  // namespace korvale
