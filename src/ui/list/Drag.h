#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Signal.h"
#include "runtime/display/Stage.h"

#include <deque>
#include <functional>

namespace korvale {

// Tracks a drag that begins on an area, until the pointer is released anywhere. Distances are in the coordinates of the
// area's parent, so that dragged objects stay under the finger.
class Drag {
public:
    static constexpr float touchSlop = 10;
    // `reach` is the touch slop: beyond it, a press becomes a drag and no longer clicks. An axis with 0 in `ways` is
    // ignored.
    explicit Drag(rt::DisplayObject& area, float reach = touchSlop, rt::Point ways = {1, 1});

    rt::Signal<> pressed, moved, released;  // `released` isn't emitted if the area leaves the stage

    // Whether there is anything to scroll. Of nested areas, the innermost one that can scroll captures the pointer. For
    // the others, the drag ends where it began.
    std::function<bool()> canMove;
    void capture() { rt::stage().capturePointer(this); }  // captures the pointer before the finger has moved

    bool isDown() const { return down_; }
    bool exceededSlop() const { return exceededSlop_; }
    rt::Point offset() const;  // from the press to the current position
    rt::Point speed() const;   // in units per second, over the last 100 ms
    rt::Seconds time() const;  // since the press

private:
    struct Sample {
        rt::Point at;
        rt::Nanos time;
    };
    void press();
    void move();
    void sample();
    void cancel();

    rt::DisplayObject& area_;
    float slop_;
    rt::Point ways_;
    bool down_ = false, exceededSlop_ = false;
    Sample start_;
    std::deque<Sample> samples_;  // of the last 100 ms
    rt::Scope scope_, holding_;
};

// Whether a part of the row handles clicks itself, so that the row must ignore them.
bool consumesClick(const rt::DisplayObject* part, const rt::DisplayObject& row);

}  // namespace korvale
