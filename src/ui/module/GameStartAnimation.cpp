/*
 * Rests the skin at frames 1, 128 and 146; play() runs from 2 to 128 and passes 110, which emits
 * state1, and leave() runs from 129 to 146.
 */
#include "ui/module/GameStartAnimation.h"

namespace korvale {

GameStartAnimation::GameStartAnimation() : BaseView("assets.Skin_Game_Start_Animation") {
    for (const int rest : {1, 128, 146}) skin().setAction(rest, [this] { skin().stop(); });
    skin().setAction(110, [this] { state1.emit(); });
    skin().gotoAndStop(1);
}

}  // namespace korvale
