#pragma once

#include "runtime/display/Clip.h"

namespace korvale {

// Plays a decorative clip, once or in a loop. Pauses while a pop-up panel is open.
class AnimationController {
public:
    explicit AnimationController(rt::Clip& clip, bool loop = false);

    rt::Signal<> roundComplete;

    void play(int frame = 0);  // 0: from the current frame
    void stop(int frame = 0);
    rt::Clip& clip() const { return clip_; }

private:
    void follow();

    rt::Clip& clip_;
    bool wanted_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
