/*
 * Keeps a number and changes it by clicks, by holding a button and by typing. All these ways end
 * in setNum(), which limits the number, shows it and emits `changed`. hold() keeps its timers and
 * its listener in `holding_`, so ending that scope stops the repetition. refreshParts() follows
 * each change of number, range or state and decides which parts react.
 */
#include "ui/control/HNumberStepper.h"

#include "runtime/Frames.h"
#include "runtime/base/Numbers.h"
#include "runtime/display/Stage.h"
#include "ui/util/UIUtil.h"

#include <algorithm>

namespace korvale {
namespace {
constexpr rt::Millis holdTime{500};
}

HNumberStepper::HNumberStepper(Skin skin) : BaseView(std::move(skin)) {
    rt::Clip *add = find("numAddBtn"), *cut = find("numCutBtn"), *addMax = find("numAddMaxBtn"),
             *cutMax = find("numCutMaxBtn");
    // `add_` stays empty here, which is how ready() tells that parts are missing. The other
    // methods use `add_`, `cut_` or the text without a test.
    if (!add || !cut || !numTxt_) return;

    add_.emplace(*add).clicked.connect(scope_, [this] { setNum(std::int64_t(num_) + step_); });
    cut_.emplace(*cut).clicked.connect(scope_, [this] { setNum(std::int64_t(num_) - step_); });
    add->pressed.connect(scope_, [this](rt::PointerEvent&) { hold(1); });
    cut->pressed.connect(scope_, [this](rt::PointerEvent&) { hold(-1); });
    for (rt::Clip* button : {add, cut}) button->left.connect(scope_, [this](rt::PointerEvent&) { holding_.end(); });
    content().leavingStage.connect(scope_, [this] { holding_.end(); });
    if (addMax && cutMax) {
        addMax_.emplace(*addMax).clicked.connect(scope_, [this] { setNum(max_); });
        cutMax_.emplace(*cutMax).clicked.connect(scope_, [this] { setNum(min_); });
    }
    if (auto* input = dynamic_cast<rt::TextInput*>(numTxt_)) {
        input->setAllowed("0-9");
        input->clicked.connect(scope_, [input](rt::PointerEvent&) { input->selectAll(); });
        input->edited.connect(scope_, [this] { type(); });
    }
    refreshParts();
}

void HNumberStepper::setNum(std::int64_t num) {
    // Compares the request, not the result. At a maximum of 10, a request for 11 leaves the number
    // at 10 but still emits, so listeners learn of the limit.
    const bool differs = num != num_;
    // The 64-bit request leaves room for a step beyond the largest int. std::clamp would be
    // undefined for max < min, which setRange() accepts.
    num_ = int(num < min_ ? min_ : std::min<std::int64_t>(num, max_));
    numTxt_->setText(std::to_string(num_));
    refreshParts();
    if (differs) changed.emit(num_);
}

void HNumberStepper::type() {
    auto& input = static_cast<rt::TextInput&>(*numTxt_);
    const bool emptied = input.text().empty();
    const auto kept = input.shared_from_this();                       // listeners may close the panel
    // With a minimum of 1, an emptied field asks for 0 and shows 1.
    setNum(rt::parseInt(input.text()).value_or(emptied ? 0 : max_));  // too many digits for an int
    // After the field was emptied, the next digit replaces the 0 or minimum shown instead.
    emptied ? input.selectAll() : input.select(input.text().size(), input.text().size());
}

void HNumberStepper::hold(int direction) {
    holding_.end();
    rt::stage().released.connect(holding_, [this](rt::PointerEvent&) { holding_.end(); });
    // A release before this time ends the scope, so a short press remains a plain click of one
    // step.
    rt::frames().after(holding_, holdTime, [this, direction] {
        if (!rt::stage().capturePointer(this)) return;  // a list is being scrolled
        rt::stage().cancelClick();                      // otherwise the release would count as another click
        // One step with each frame: with a step of 5, ten frames add 50 unless the limit comes
        // first.
        rt::frames().every(holding_, [this, direction] { setNum(num_ + std::int64_t(direction) * step_); });
    });
}

void HNumberStepper::setRange(int min, int max) {
    min_ = min;
    max_ = max;
    refreshParts();
}

void HNumberStepper::setEnabled(bool enabled) {
    enabled_ = enabled;
    refreshParts();
}

void HNumberStepper::setInputEnabled(bool enabled) {
    inputEnabled_ = enabled;
    refreshParts();
}

void HNumberStepper::refreshParts() {
    const bool open = enabled_ && max_ >= min_;
    add_->setEnabled(open);
    cut_->setEnabled(open);
    if (addMax_) {
        // These two switch off at their limit. The plus and minus buttons stay on there, and a
        // click on them still emits `changed`.
        addMax_->setEnabled(open && num_ < max_);
        cutMax_->setEnabled(open && num_ > min_);
    }
    numTxt_->setInteractive(open && inputEnabled_);
    numTxt_->setAlpha(enabled_ ? 1 : 0.5f);
}

void HNumberStepper::enlargeButtons(rt::Point by) {
    UIUtil::enlargeButton(*add_, by, Anchor::LeftCentre);
    UIUtil::enlargeButton(*cut_, by, Anchor::RightCentre);
}

}  // namespace korvale
