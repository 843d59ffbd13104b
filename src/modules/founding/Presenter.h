#pragma once

#include "ui/control/HButton.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <string>

namespace korvale {

// The assistant in a founding scene, with a text that explains what to do and a button to continue.
class Presenter {
public:
    explicit Presenter(BaseView& scene);

    rt::Signal<> next;  // emitted only when the button is in place

    // Shows the figure, the text and the button one after another; `seconds` is the time for the figure.
    void enter(const std::string& markup, double seconds = 0.2);
    void say(const std::string& markup);  // replaces the text
    void leave(double seconds, std::function<void()> gone = {});
    void setLabel(std::string_view label) { button_.setLabel(label); }

    static constexpr float below = 130;  // distance that the button moves up
    void raiseButton(double seconds);
    void dropButton(double seconds);

private:
    static constexpr float aside = 120;

    rt::DisplayObject &figure_, &wall_;
    rt::TextField& text_;
    HButton button_;
    rt::DisplayObject& place_;  // the button's parent, because the button itself moves when pressed
    const float figureAt_, buttonAt_;
    bool waits_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
