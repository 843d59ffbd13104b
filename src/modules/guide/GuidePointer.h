#pragma once

#include "modules/guide/GuideRect.h"
#include "runtime/base/Clock.h"

#include <memory>

namespace korvale {

// The pointer to the one thing to press: a frame, a glove, and a bubble that says why. While something else lies over
// the target, it waits in silence.
class GuidePointer {
public:
    GuidePointer();
    ~GuidePointer() { remove(); }

    void press(const std::shared_ptr<rt::DisplayObject>& target, std::int32_t tip = 0);
    void look(const rt::DisplayObject& part, std::int32_t tip = 0);  // any tap will do
    void remove();

    rt::Signal<> done;    // pressed
    rt::Signal<> missed;  // the player insists on something else, and is let go
    rt::Signal<> lost;    // there is nothing to press, or has long not been

private:
    void aim();
    bool canBePressed(const rt::DisplayObject& target) const;
    void frame(const rt::Rect& area);
    void hide();
    void succeed();

    GuideRect rect_;
    std::shared_ptr<rt::Clip> hand_;
    std::shared_ptr<rt::Shape> anywhere_ = rt::make<rt::Shape>();
    std::weak_ptr<rt::DisplayObject> target_;
    std::int32_t tip_ = 0;
    int misses_ = 0;
    std::shared_ptr<void> pause_;  // a match waits for what is to be pressed
    rt::Nanos seen_{};             // when it could last be pressed
    rt::Scope aiming_, scope_;
};

}  // namespace korvale
