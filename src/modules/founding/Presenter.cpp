/*
 * Moves the assistant, the text and the button of a founding scene in and out. enter() chains its
 * steps through the end of each tween, and leave() takes text and figure away in reverse order,
 * while the button has its own pair of methods. waits_ is true only while the button rests in
 * place, and clicks at other times are dropped.
 */
#include "modules/founding/Presenter.h"

#include "runtime/motion/Tweens.h"
#include "ui/util/UIUtil.h"

namespace korvale {
namespace {
using rt::Property;
constexpr double textTime = 0.2, buttonTime = 0.2;
}  // namespace

Presenter::Presenter(BaseView& scene)
    : figure_(scene.part("mcRole")),
      wall_(scene.part("mcRoleBg")),
      text_(scene.text("txtDes")),
      button_(scene.clip("mcNext/btnNext")),
      place_(scene.part("mcNext")),
      figureAt_(figure_.x()),
      buttonAt_(place_.y()) {
    figure_.setAlpha(0);
    wall_.setVisible(false);
    text_.setAlpha(0);
    // buttonAt_ was read from the skin before this move and remains the target for raiseButton().
    place_.setY(buttonAt_ + below);
    button_.clicked.connect(scope_, [this] {
        if (waits_) next.emit();
    });
}

void Presenter::enter(const std::string& markup, double seconds) {
    text_.setMarkup(markup);
    // Starts 120 to the left of its place: a figure laid out at x = 200 slides in from 80.
    figure_.setX(figureAt_ - aside);
    rt::tweens().to(scope_, figure_, seconds, {{Property::X, figureAt_}, {Property::Alpha, 1}}, {.onEnd = [this] {
                        wall_.setVisible(true);
                        rt::tweens().to(scope_, text_, textTime, {{Property::Alpha, 1}},
                                        {.onEnd = [this] { raiseButton(buttonTime); }});
                    }});
}

void Presenter::say(const std::string& markup) {
    UIUtil::flashWhite(wall_);
    text_.setMarkup(markup);
}

void Presenter::leave(double seconds, std::function<void()> gone) {
    waits_ = false;
    rt::tweens().to(scope_, text_, textTime, {{Property::Alpha, 0}}, {.onEnd = [this, seconds, gone = std::move(gone)] {
                        wall_.setVisible(false);
                        rt::tweens().to(scope_, figure_, seconds,
                                        {{Property::X, figureAt_ - aside}, {Property::Alpha, 0}}, {.onEnd = gone});
                    }});
}

// Puts the button down first, so the rise plays in full even if it was already up.
void Presenter::raiseButton(double seconds) {
    waits_ = false;
    place_.setY(buttonAt_ + below);
    rt::tweens().to(scope_, place_, seconds, {{Property::Y, buttonAt_}}, {.onEnd = [this] { waits_ = true; }});
}

void Presenter::dropButton(double seconds) {
    // Cleared before the tween starts, so a second tap during the drop doesn't emit next again.
    waits_ = false;
    rt::tweens().to(scope_, place_, seconds, {{Property::Y, buttonAt_ + below}});
}

}  // namespace korvale
