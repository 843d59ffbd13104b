/*
 * Turns a click into a short animation that grows and shrinks the button, and emits `clicked` at
 * its end. press() keeps the look at rest in `home_`, the tweens change `grown_`, and grow() draws
 * the button for that share. resetPress() returns it to rest. setUsable() and setGreyed() pass a
 * filter to refreshLook(), which also sets the frame and the label's colour.
 */
#include "ui/control/HButton.h"

#include "data/ThemeColour.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickGap.h"
#include "ui/control/ClickSound.h"
#include "ui/image/Grey.h"
#include "ui/util/UIUtil.h"

#include <utility>

namespace korvale {
namespace {

constexpr double growTime = 0.1, shrinkTime = 0.05;

using Matrix = std::shared_ptr<const rt::ColourMatrix>;

const Matrix& lightGrey() {
    static const Matrix matrix = greyFilter(1, 50);
    return matrix;
}
const Matrix& darkGrey() {
    // Built once, because refreshLook() recognises this filter by its pointer.
    static const Matrix matrix = greyFilter(0.5f, 31.75f);
    return matrix;
}

// Whether the pointer can reach the object: it and all its parents are visible and interactive.
bool canBeTouched(const rt::DisplayObject& object) {
    if (!object.visible() || !object.isInteractive()) return false;
    const rt::Container* parent = object.parent();
    return !parent || (parent->childrenTakePointer() && canBeTouched(*parent));
}

}  // namespace

HButton::HButton(Skin skin) : BaseView(std::move(skin)), labelTxt_(find<rt::TextField>("labelTxt")) {
    this->skin().setInteractiveChildren(false);
    this->skin().gotoAndStop(1);
    if (labelTxt_) {
        label_ = labelTxt_->text();
        // Kept so that refreshLook() can restore it after the theme's "off" colour.
        labelColour_ = labelTxt_->style().colour.rgb;
    }
    UIUtil::ensureTouchSize(content());
    content().clicked.connect(scope_, [this](rt::PointerEvent&) { press(); });
    content().leavingStage.connect(scope_, [this] { resetPress(); });
}

void HButton::setLabel(std::string_view text) {
    if (label_ == text) return;
    label_ = text;
    if (labelTxt_) labelTxt_->setText(text);
}

void HButton::setEnabled(bool enabled) {
    if (std::exchange(enabled_, enabled) == enabled) return;
    content().setInteractive(enabled);
    // Enabling a disabled button also makes it usable, so a setUsable(false) that should last
    // belongs after it.
    setUsable(enabled);
}

void HButton::setUsable(bool usable) {
    if (std::exchange(usable_, usable) == usable) return;
    // For a button both unusable and greyed, the state set last decides: dark after
    // setUsable(false), light after setGreyed(true).
    refreshLook(!usable ? darkGrey() : greyed_ ? lightGrey() : nullptr);
}

void HButton::setGreyed(bool greyed) {
    if (std::exchange(greyed_, greyed) == greyed) return;
    refreshLook(greyed ? lightGrey() : usable_ ? nullptr : darkGrey());
}

void HButton::refreshLook(const std::shared_ptr<const rt::ColourMatrix>& filter) {
    const bool drawnOff = skin().frameOf("off") > 0;
    if (drawnOff) usable_ ? skin().gotoAndStop(1) : skin().gotoAndStop("off");
    // An "off" frame takes the place of the dark filter; the light one still applies over it.
    skin().setFilter(drawnOff && filter == darkGrey() ? nullptr : filter);
    if (labelTxt_) labelTxt_->setTextColour(usable_ ? labelColour_ : themeColour("off"));
}

void HButton::press() {
    // `home_` is tested first, so that a click during the animation doesn't start a new gap.
    if (home_ || !acceptClick()) return;
    playClickSound();
    if (pressScale_ == 1) return dispatchClick();

    const rt::DisplayObject& view = content();
    animatedPosition_ = view.position();
    home_ = {animatedPosition_, {view.scaleX(), view.scaleY()}, view.colour(), {}};
    home_->middle = view.boundsIn(*view.parent()).middle() - home_->at;
    const auto show = [this] { grow(grown_); };
    const auto end = [this] {
        // Done before the click is emitted, so that listeners find the button at rest.
        resetPress();
        // The button may have been hidden or disabled during the animation.
        if (canBeTouched(content())) dispatchClick();
    };
    const auto shrink = [this, show, end] {
        rt::tweens().to(pressing_, &grown_, shrinkTime, {{grown_, 0}}, {.onStep = show, .onEnd = end});
    };
    rt::tweens().to(pressing_, &grown_, growTime, {{grown_, 1}}, {.onStep = show, .onEnd = shrink});
}

void HButton::grow(float share) {
    // If the button was moved during the animation, it stays there.
    if (content().position() != animatedPosition_) home_->at = content().position();
    const float by = 1 + (pressScale_ - 1) * share;
    rt::ColourTransform lightened = home_->colour;
    lightened.offset[1] += 30 * share;
    lightened.offset[2] += 26 * share;
    content().setScale(home_->scale.x * by, home_->scale.y * by);
    // Keeps the middle in place. At x = 20 with the middle 50 further right, a scale of 1.1 moves
    // the button to 15, and the middle stays at 70.
    animatedPosition_ = home_->at - home_->middle * (by - 1);
    content().setPosition(animatedPosition_);
    content().setColour(lightened);
}

void HButton::resetPress() {
    // The tweens have to end before `home_` is cleared, because their steps call grow(), which
    // reads it. If the button leaves the stage during the animation, the click is dropped with
    // them.
    pressing_.end();
    if (!home_) return;
    grow(grown_ = 0);
    home_.reset();
}

void HButton::dispatchClick() {
    clicked.emit();
}

}  // namespace korvale
