#pragma once

#include "ui/view/BaseView.h"

namespace korvale {

// Shows both clubs before their match.
class GameStartAnimation : public BaseView {
public:
    GameStartAnimation();

    void play() { skin().gotoAndPlay(2); }     // stops when both are shown
    void leave() { skin().gotoAndPlay(129); }  // stops when both are hidden
    rt::Signal<> state1;                       // both have been shown long enough
};

}  // namespace korvale
