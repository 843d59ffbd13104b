#pragma once

#include "ui/view/BaseView.h"

namespace korvale {

// The meeting of two clubs before their match.
class GameStartAnimation : public BaseView {
public:
    GameStartAnimation();

    void play() { skin().gotoAndPlay(2); }     // rests when both stand
    void leave() { skin().gotoAndPlay(129); }  // rests when both have gone
    rt::Signal<> state1;                       // both have been seen for a while
};

}  // namespace korvale
