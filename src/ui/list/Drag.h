#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Signal.h"
#include "runtime/display/Stage.h"

#include <deque>
#include <functional>

namespace korvale {

// A finger on an area, from its press to its release wherever that is. All is measured in the units of what the area
// stands in, so that what is dragged stays under the finger on every screen.
class Drag {
public:
    static constexpr float touchSlop = 10;
    // A finger that strays further than `reach` from its press clicks nothing any more. An axis whose way is 0 doesn't
    // count.
    explicit Drag(rt::DisplayObject& area, float reach = touchSlop, rt::Point ways = {1, 1});

    rt::Signal<> pressed, moved, released;  // no release comes when the area leaves the stage

    // Whether there is anything to move. Of several areas under the finger only one moves with it: the innermost that
    // can move the finger's way. The others end where the press found them.
    std::function<bool()> canMove;
    void take() { rt::stage().capturePointer(this); }  // before the finger has moved

    bool isDown() const { return down_; }
    bool exceededSlop() const { return strayed_; }
    rt::Point offset() const;  // from the press to where the finger is
    rt::Point speed() const;   // in units a second, of late: little for a finger that rests
    rt::Seconds time() const;  // since the press

private:
    struct Sample {
        rt::Point at;
        rt::Nanos time;
    };
    void press();
    void move();
    void sample();
    void giveUp();

    rt::DisplayObject& area_;
    float slop_;
    rt::Point ways_;
    bool down_ = false, strayed_ = false;
    Sample start_;
    std::deque<Sample> samples_;  // the latest ones
    rt::Scope scope_, holding_;
};

// A part of a row that hears clicks itself keeps them from the row.
bool consumesClick(const rt::DisplayObject* part, const rt::DisplayObject& row);

}  // namespace korvale
