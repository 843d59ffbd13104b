/*
 * Sets the touch areas and colour effects of display objects. For a touch area, a rectangle in the
 * object's own coordinates is measured at the time of the call, grown around an anchor and stored
 * as the hit area. The colour effects share the object's one colour transform, so the last one set
 * replaces the others.
 */
#include "ui/util/UIUtil.h"

#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "ui/view/BaseView.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {

// Returns the fractions of the growth that are added on the left and at the top.
rt::Point shareBefore(Anchor anchor) {
    // A share of 1 puts all growth on the left or at the top, which keeps the right or bottom edge
    // in place.
    switch (anchor) {
        case Anchor::LeftTop:
            return {0, 0};
        case Anchor::LeftBottom:
            return {0, 1};
        case Anchor::LeftCentre:
            return {0, 0.5f};
        case Anchor::RightTop:
            return {1, 0};
        case Anchor::RightBottom:
            return {1, 1};
        case Anchor::RightCentre:
            return {1, 0.5f};
        case Anchor::TopCentre:
            return {0.5f, 0};
        case Anchor::BottomCentre:
            return {0.5f, 1};
        case Anchor::Centre:
            break;
    }
    return {0.5f, 0.5f};
}

// Counted in frames, not in time, because the tween is started with inFrames.
constexpr int flashFrames = 3;

rt::Rect grown(const rt::Rect& held, rt::Point by, Anchor anchor) {
    // A width of 100 and a factor of 1.5 give a growth of 50; with Centre, x moves left by 25 and
    // the width becomes 150.
    const rt::Point growth{held.width * (by.x - 1), held.height * (by.y - 1)}, before = shareBefore(anchor);
    return {held.x - growth.x * before.x, held.y - growth.y * before.y, held.width + growth.x, held.height + growth.y};
}

}  // namespace

void UIUtil::enlargeHitArea(rt::Container& part, rt::Point by, Anchor anchor) {
    part.setHitArea(grown(part.localBounds(), by, anchor));
}

void UIUtil::enlargeClip(rt::Clip& clip, rt::Point by, Anchor anchor) {
    const int shown = clip.currentFrame();
    rt::Rect held;
    for (int frame = 1; frame <= clip.totalFrames(); ++frame) {
        clip.gotoAndStop(frame);
        held = held.united(clip.localBounds());
    }
    // Measuring moved the clip through its frames; it ends up stopped on the one it showed before.
    clip.gotoAndStop(shown);
    clip.setHitArea(grown(held, by, anchor));
}

void UIUtil::enlargeButton(BaseView& button, rt::Point by, Anchor anchor) {
    enlargeHitArea(button.skin(), by, anchor);
    // The hit area was set just above, so it has a value. The scale converts it to the parent's
    // units.
    button.setSize(button.skin().hitArea()->width * button.skin().scaleX(),
                   button.skin().hitArea()->height * button.skin().scaleY());
}

void UIUtil::ensureTouchSize(rt::Container& part) {
    const rt::Rect held = part.hitArea().value_or(part.localBounds());
    // An empty area has no size to multiply, and its zero width or height would be a divisor
    // below.
    if (held.empty()) return;
    // A width of 40 at scale 0.5 appears as 20, so the factor is 3.2 and the area becomes 128
    // wide, which appears as 64. std::abs() handles mirrored parts, whose scale is negative.
    const rt::Point by{std::max(1.f, minTouchSize / (held.width * std::abs(part.scaleX()))),
                       std::max(1.f, minTouchSize / (held.height * std::abs(part.scaleY())))};
    if (by.x > 1 || by.y > 1) part.setHitArea(grown(held, by, Anchor::Centre));
}

void UIUtil::flashWhite(rt::DisplayObject& object) {
    static rt::Scope flashes;
    // At white 0.5, a channel of 100 becomes 100 * 0.5 + 127.5 = 177.5; alpha is kept.
    const auto show = [&object](double white) {
        const float rest = float(1 - white), offset = float(255 * white);
        object.setColour({{rest, rest, rest, 1}, {offset, offset, offset, 0}});
    };
    show(1);
    // The setter holds a shared pointer, so the captured reference stays valid even if the object
    // is dropped during the flash.
    rt::tweens().to(flashes, &object.colour(), flashFrames,
                    {rt::TweenedValue([] { return 1.0; },
                                      [show, kept = object.shared_from_this()](double white) { show(white); }, 0)},
                    {.ease = rt::Ease::QuadIn, .inFrames = true});
}

void UIUtil::setGrey(rt::DisplayObject& object) {
    // The fourth factor is alpha, so the object gets more transparent as well as darker; its hues
    // remain.
    object.setColour({{0.7f, 0.7f, 0.7f, 0.7f}, {}});
}

void UIUtil::setNormal(rt::DisplayObject& object) {
    object.setColour({});
}

std::string UIUtil::displayPath(const rt::DisplayObject* object) {
    // An object without a parent ends the recursion too, so the path of a detached object also
    // starts with "stage".
    if (!object || dynamic_cast<const rt::Stage*>(object)) return "stage";
    return displayPath(object->parent()) + "." + object->name();
}

}  // namespace korvale
