/*
 * Shows a change of a power value as a single tip that rises to its place, waits and then fades
 * upwards. Values given to showTips() are compared with the last one stored for their line-up,
 * while showChange() passes ready-made pairs through the pausable queue. Both end in show(), which
 * merges what arrives within one frame and reuses one Tip.
 */
#include "ui/tips/FightChangeTips.h"

#include "data/ThemeColour.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"

#include <cmath>

namespace korvale {

using rt::Property;

namespace {
constexpr float place = 10, drift = 20;
constexpr double driftTime = 0.2;
constexpr rt::Seconds readingTime{1.5};
}  // namespace

void FightChangeTips::showTips(std::int32_t power, Lineup lineup, bool show) {
    // A stored 0 means that no value is known yet, so the next value is stored without a tip.
    std::int32_t& last = instance().last_[int(lineup)];
    const bool changed = last != 0 && last != power;
    if (changed && !show) return;
    if (changed) instance().show(last, power);
    last = power;
}

void FightChangeTips::show(std::int32_t from, std::int32_t to) {
    if (!tip_) tip_ = std::make_unique<Tip>();
    if (!frameChange_) rt::frames().next(scope_, [this] { frameChange_.reset(); });
    // Changes that join up are merged: 100 to 120 and then 120 to 150 give 100 to 150. One that
    // starts elsewhere replaces the stored pair.
    if (frameChange_ && frameChange_->second == from) from = frameChange_->first;
    frameChange_ = {from, to};
    if (from == to) {  // the changes cancel each other out
        shown_.end();
        return tip_->content().removeFromParent();
    }
    const bool up = to > from;
    tip_->up.setVisible(up);
    tip_->down.setVisible(!up);
    // Subtracting in 64 bits keeps the difference of two distant 32-bit values from overflowing.
    tip_->change.setText(std::to_string(std::abs(std::int64_t(to) - from)));
    tip_->change.setTextColour(up ? themeColour("ok") : themeColour("fall"));
    tip_->roll.roll(from, to);

    rt::Container& tip = tip_->content();
    tip.setInteractive(false);
    tip.setPosition((design::width - tip_->width()) / 2, place + drift);
    tip.setAlpha(1);
    LayerManager::instance().addToLayer(layer::top, tip.shared_from_this());
    rt::tweens().to(shown_, tip, driftTime, {{Property::Y, place}}, {.onEnd = [this, &tip] {
                        rt::tweens().to(shown_, tip, driftTime, {{Property::Y, place - drift}, {Property::Alpha, 0}},
                                        {.delay = readingTime, .onEnd = [&tip] { tip.removeFromParent(); }});
                    }});
}

}  // namespace korvale
