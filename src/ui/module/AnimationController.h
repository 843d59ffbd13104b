#pragma once

#include "runtime/display/Clip.h"

namespace korvale {

// Plays a decorative clip, once or again and again. It holds still while a panel is open over the screens.
class AnimationController {
public:
    explicit AnimationController(rt::Clip& clip, bool loop = false);

    rt::Signal<> roundComplete;

    void play(int frame = 0);  // 0: from where it is
    void stop(int frame = 0);
    rt::Clip& clip() const { return clip_; }

private:
    void follow();

    rt::Clip& clip_;
    bool wanted_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
