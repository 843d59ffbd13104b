#pragma once

#include "ui/view/BaseView.h"

#include <cstdint>
#include <optional>
#include <string>

namespace korvale {

// The push button of all screens. `clicked` is emitted after a short press animation. A second click within 0.5 s, even
// on another button, is ignored.
class HButton : public BaseView {
public:
    explicit HButton(Skin skin);

    rt::Signal<> clicked;

    const std::string& label() const { return label_; }
    void setLabel(std::string_view text);

    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);
    // An unusable button looks disabled but still emits clicks, so that the screen can explain why it is unusable.
    bool usable() const { return usable_; }
    void setUsable(bool usable);
    // Greys out the button without disabling it.
    bool greyed() const { return greyed_; }
    void setGreyed(bool greyed);

    bool selected() const { return selected_; }
    virtual void setSelected(bool selected) { selected_ = selected; }

    void setPressScale(float scale) { pressScale_ = scale; }  // 1: no animation

protected:
    virtual void dispatchClick();

private:
    void press();
    void grow(float share);
    void resetPress();
    void refreshLook(const std::shared_ptr<const rt::ColourMatrix>& filter);

    rt::TextField* labelTxt_;
    std::string label_;
    std::uint32_t labelColour_ = 0;
    bool enabled_ = true, usable_ = true, greyed_ = false, selected_ = false;

    float pressScale_ = 1.1f;
    struct Home {
        rt::Point at, scale;
        rt::ColourTransform colour;
        rt::Point middle;  // of the skin, relative to `at`
    };
    std::optional<Home> home_;    // set while the press animation runs
    rt::Point animatedPosition_;  // position set by the animation
    float grown_ = 0;
    rt::Scope pressing_;
};

}  // namespace korvale
