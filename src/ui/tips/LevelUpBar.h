#pragma once

#include "runtime/display/Clip.h"
#include "runtime/text/TextField.h"

#include <functional>

namespace korvale {

// Fills an experience bar level by level, from the level that a player had to the one that he has reached. A touch
// anywhere ends it at once.
class LevelUpBar {
public:
    // The bar as it stands is a full one. The clips write the new level, and the old one that goes.
    LevelUpBar(rt::DisplayObject& bar, rt::Clip& showClip, rt::Clip& hideClip);

    // `share` of the last level's span is reached; `done` is told once.
    void run(std::int32_t fromLevel, std::int32_t toLevel, double share, std::function<void()> done);

private:
    void fill();
    void gain();
    void flash();
    void rest();  // the level that is shown stands still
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
