#pragma once

#include "ui/control/HButton.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <string>

namespace korvale {

// The assistant of a founding scene: comes in from the side, says what is to be done, and has the button that goes on.
class Presenter {
public:
    explicit Presenter(BaseView& scene);

    rt::Signal<> next;  // only while she waits for it

    // Everything takes its place in turn; `seconds` is how long she herself takes.
    void enter(const std::string& markup, double seconds = 0.2);
    void say(const std::string& markup);  // something new
    void leave(double seconds, std::function<void()> gone = {});
    void setLabel(std::string_view label) { button_.setLabel(label); }

    static constexpr float below = 130;  // from where the button comes up
    void raiseButton(double seconds);
    void dropButton(double seconds);

private:
    static constexpr float aside = 120;

    rt::DisplayObject &figure_, &wall_;
    rt::TextField& text_;
    HButton button_;
    rt::DisplayObject& place_;  // of the button, which moves by itself when it is pressed
    const float figureAt_, buttonAt_;
    bool waits_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
