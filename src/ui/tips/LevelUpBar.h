#pragma once

#include "runtime/display/Clip.h"
#include "runtime/text/TextField.h"

#include <functional>

namespace korvale {

// Animates an experience bar from the old level of a player to the new one, level by level. A tap anywhere skips the
// animation.
class LevelUpBar {
public:
    // `bar` must be shown full. The clips display the new level and the old one.
    LevelUpBar(rt::DisplayObject& bar, rt::Clip& showClip, rt::Clip& hideClip);

    // `share` is the fraction of the last level that is completed. `done` is called once.
    void run(std::int32_t fromLevel, std::int32_t toLevel, double share, std::function<void()> done);

private:
    void fill();
    void gain();
    void flash();
    void showCurrentLevel();  // shows the current level without an animation
    void finish();

    rt::DisplayObject& bar_;
    rt::Clip &showClip_, &hideClip_;
    rt::TextField &showTxt_, &hideTxt_;
    float full_;
    std::int32_t shownLevel_ = 0, toLevel_ = 0;
    double share_ = 0, white_ = 0, alpha_ = 1;
    std::function<void()> done_;
    rt::Scope running_;
};

}  // namespace korvale
