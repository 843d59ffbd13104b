#pragma once

#include "ui/view/BaseView.h"

#include <cstdint>
#include <optional>
#include <string>

namespace korvale {

// The push button of every screen. A click is told when its short press animation is over; of two quick clicks,
// on whatever buttons, the second is dropped.
class HButton : public BaseView {
public:
    explicit HButton(Skin skin);

    rt::Signal<> clicked;

    const std::string& label() const { return label_; }
    void setLabel(std::string_view text);

    // A disabled button takes no clicks.
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);
    // One that isn't usable looks disabled, but still tells its clicks: the screen says why nothing comes of them.
    bool usable() const { return usable_; }
    void setUsable(bool usable);
    // Pale, without any other effect.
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
    void rest();
    void refreshLook(const std::shared_ptr<const rt::ColourMatrix>& filter);

    rt::TextField* labelTxt_;
    std::string label_;
    std::uint32_t labelColour_ = 0;
    bool enabled_ = true, usable_ = true, greyed_ = false, selected_ = false;

    float pressScale_ = 1.1f;
    struct Home {
        rt::Point at, scale;
        rt::ColourTransform colour;
        rt::Point middle;  // of the skin, from its place
    };
    std::optional<Home> home_;  // while the press animation runs
    rt::Point put_;             // where that has put it last
    float grown_ = 0;
    rt::Scope pressing_;
};

}  // namespace korvale
