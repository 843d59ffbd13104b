#pragma once

#include "modules/guide/GuideRect.h"
#include "runtime/base/Clock.h"

#include <memory>

namespace korvale {

// Points at a part that the player should press, with a frame, a glove and an optional tip. Hidden while something else
// covers the part.
class GuidePointer {
public:
    GuidePointer();
    ~GuidePointer() { remove(); }

    void press(const std::shared_ptr<rt::DisplayObject>& target, std::int32_t tip = 0);
    void look(const rt::DisplayObject& part, std::int32_t tip = 0);  // finished by any tap
    void remove();

    rt::Signal<> done;    // the part was pressed
    rt::Signal<> missed;  // the player has tapped elsewhere several times
    rt::Signal<> lost;    // the part doesn't exist, or was unavailable for too long

private:
    void update();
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
    std::shared_ptr<void> pause_;  // pauses a running match
    rt::Nanos seen_{};             // when the part could last be pressed
    rt::Scope aiming_, scope_;
};

}  // namespace korvale
