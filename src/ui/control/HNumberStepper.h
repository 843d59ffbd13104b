#pragma once

#include "ui/control/HButton.h"

#include <cstdint>
#include <optional>

namespace korvale {

// A number input with a range. "numAddBtn" and "numCutBtn" of the skin change the number, repeatedly while pressed; it
// can also be typed into "numTxt". The optional "numAddMaxBtn" and "numCutMaxBtn" set the maximum and the minimum.
class HNumberStepper : public BaseView {
public:
    explicit HNumberStepper(Skin skin);

    // Whether the skin has the parts of a stepper, which are optional in some panels. If not, don't call anything else.
    bool ready() const { return add_.has_value(); }

    rt::Signal<int> changed;  // also when the range limits the number

    int num() const { return num_; }
    void setNum(std::int64_t num);
    int minNum() const { return min_; }
    int maxNum() const { return max_; }
    // Doesn't adjust the current number. If max < min, the stepper is disabled.
    void setRange(int min, int max);
    void setStep(int step) { step_ = step; }

    void setEnabled(bool enabled);
    void setInputEnabled(bool enabled);  // only the text field
    void showNumField(bool visible = false) { numTxt_->setVisible(visible); }
    void enlargeButtons(rt::Point by);  // extends their touch areas away from the number

private:
    void type();
    void hold(int direction);
    void refreshParts();

    rt::TextField* numTxt_ = find<rt::TextField>("numTxt");
    std::optional<HButton> add_, cut_, addMax_, cutMax_;
    int num_ = 0, min_ = 0, max_ = 1, step_ = 1;
    bool enabled_ = true, inputEnabled_ = true;
    rt::Scope holding_;
};

}  // namespace korvale
