#pragma once

#include "ui/control/HButton.h"

#include <cstdint>
#include <optional>

namespace korvale {

// A field for a number between two bounds, chosen with "numAddBtn" and "numCutBtn" of its skin, which can be held, or
// typed into "numTxt". With "numAddMaxBtn" and "numCutMaxBtn" it goes to a bound at once.
class HNumberStepper : public BaseView {
public:
    explicit HNumberStepper(Skin skin);

    // Panels of one class may come with a stepper or without: nothing else works without these parts.
    bool ready() const { return add_.has_value(); }

    rt::Signal<int> changed;  // also when a bound holds the number back

    int num() const { return num_; }
    void setNum(std::int64_t num);
    int minNum() const { return min_; }
    int maxNum() const { return max_; }
    // The number stays as it is until it is set. Without room between the bounds nothing can be touched.
    void setRange(int min, int max);
    void setStep(int step) { step_ = step; }

    void setEnabled(bool enabled);
    void setInputEnabled(bool enabled);  // the field alone
    void showNumField(bool visible = false) { numTxt_->setVisible(visible); }
    void enlargeButtons(rt::Point by);  // away from the number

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
