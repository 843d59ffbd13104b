/*
 * Animates the bag's fill level as a slider that uncovers the closed zip. show() sets the texts
 * and colour at once and tweens fraction_ to the new share, with place() laying out the parts at
 * each step.
 */
#include "modules/bag/BagZip.h"

#include "data/Percents.h"
#include "data/ThemeColour.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"

#include <fmt/format.h>

namespace korvale {

void BagZip::show(const std::string& label, int count, int capacity) {
    constexpr double running = 0.4;
    constexpr float nearlyFull = 0.9f;
    const auto share = float(fractionOf(count, capacity));
    text("pull/tag/txtBagCountLabel").setText(label);
    text("pull/tag/txtBagCCount").setText(fmt::format("{}/{}", count, capacity));
    // A share of 0.95 gives the warning colour, and 1 or more the bad one.
    closed_.setColour(rt::ColourTransform::tint(share >= 1            ? themeColour("bad")
                                                : share >= nearlyFull ? themeColour("warn")
                                                                      : themeColour("gold")));
    rt::tweens().to(scope_, this, running, {{fraction_, share}}, {.onStep = [this] { place(); }});
}

// Places the tag on the side with more space.
void BagZip::place() {
    constexpr float start = 24, way = 724, turns = 0.7f, right = 14, left = -244;
    // At 0.5 the slider is at 24 + 724 * 0.5 = 386, and the closed picture is cut to that width.
    // From 0.7 on, the tag changes sides.
    pull_.setX(start + way * fraction_);
    tag_.setX(fraction_ < turns ? right : left);
    closed_.setScrollRect(rt::Rect{0, 0, pull_.x(), closed_.height()});
}

}  // namespace korvale
