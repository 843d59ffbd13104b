/*
 * Places one reused tip centred above an anchor, within the anchor's own container, and animates
 * it. The motion is in floatUp(), which can serve other objects too: the object rises while it
 * appears, waits, then rises further while it fades, and is removed.
 */
#include "ui/tips/LvLockTips.h"

#include "engine/Design.h"
#include "runtime/display/Container.h"
#include "runtime/motion/Tweens.h"

#include <cmath>

namespace korvale {

using rt::Property;

namespace {
constexpr double swingTime = 0.3, holdTime = 1;
constexpr float lift = 10;
constexpr float overhang = 80;  // how far the tip may extend beyond the right edge
}  // namespace

void LvLockTips::showTip(int level, rt::DisplayObject& anchor, rt::Point offset) {
    if (!anchor.parent()) return;
    if (!tip_) tip_.emplace("assets.LvLockTipsSkin");
    tip_->text("lvTxt").setText("等级 " + std::to_string(level));

    // For an anchor at 200 that is 100 wide and a tip 160 wide, this gives 200 + 50 - 80 = 170.
    const float x = anchor.x() + anchor.width() / 2 - tip_->width() / 2 + offset.x;
    const float y = anchor.y() - tip_->height() + offset.y;
    tip_->setPosition(std::min(std::trunc(x), design::width - tip_->width() + overhang), std::trunc(y));
    tip_->skin().setAlpha(0);
    anchor.parent()->add(tip_->skin().shared_from_this());
    floatUp(scope_, tip_->skin());
}

void LvLockTips::floatUp(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd) {
    const float y = object.y();
    // Holds references to the scope and the object, so both must still exist when it runs. The
    // starting height is kept by value: from 100 the object goes to 90 and then to 80.
    const auto fade = [&scope, &object, y, onEnd = std::move(onEnd)] {
        rt::tweens().to(scope, object, swingTime, {{Property::Alpha, 0}, {Property::Y, y - 2 * lift}},
                        {.delay = rt::Seconds(holdTime), .onEnd = [&object, onEnd] {
                             object.removeFromParent();
                             if (onEnd) onEnd();
                         }});
    };
    rt::tweens().to(scope, object, swingTime, {{Property::Alpha, 1}, {Property::Y, y - lift}}, {.onEnd = fade});
}

}  // namespace korvale
