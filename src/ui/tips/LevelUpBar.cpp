/*
 * Plays a gain of levels as a loop: fill() stretches the bar, and while levels remain, gain()
 * swaps the level texts and flash() whitens and fades the bar before it calls fill() again. From
 * level 3 to 5 the bar fills completely twice and then up to the share. finish() ends both the
 * normal course and a tap. All steps run in the scope running_, so ending it stops them together.
 */
#include "ui/tips/LevelUpBar.h"

#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Children.h"

#include <algorithm>
#include <cmath>

namespace korvale {

using namespace std::chrono_literals;

namespace {

constexpr double maxFillTime = 0.1, fillTime = 0.3;  // seconds, for a full bar
constexpr double whiteTime = 0.1, fadeTime = 0.2;
constexpr rt::Nanos textDelay = 160ms;

std::string levelText(std::int32_t level) {
    return "等级 " + std::to_string(level);
}

}  // namespace

LevelUpBar::LevelUpBar(rt::DisplayObject& bar, rt::Clip& showClip, rt::Clip& hideClip)
    : bar_(bar),
      showClip_(showClip),
      hideClip_(hideClip),
      showTxt_(rt::Children(showClip).text("txtHolder/lvTxt")),
      hideTxt_(rt::Children(hideClip).text("txtHolder/lvTxt")),
      full_(bar.scaleX()) {}

void LevelUpBar::run(std::int32_t fromLevel, std::int32_t toLevel, double share, std::function<void()> done) {
    // Stops an earlier run, whose tweens and tap handler would otherwise work on the new values.
    running_.end();
    shownLevel_ = fromLevel;
    toLevel_ = std::max(fromLevel, toLevel);
    // At the maximum level `share` isn't a finite number.
    share_ = std::isfinite(share) ? std::clamp(share, 0.0, 1.0) : 1;
    done_ = std::move(done);
    // At its last frame the show clip hands its text over to the hide clip, which is then ready to
    // play that level away at the next gain.
    showClip_.setAction(showClip_.totalFrames(), [this] { showCurrentLevel(); });
    hideClip_.setAction(hideClip_.totalFrames(), [this] { hideClip_.stop(); });
    rt::stage().clicked.connect(running_, [this](rt::PointerEvent&) { finish(); });
    showCurrentLevel();
    fill();
}

void LevelUpBar::fill() {
    const bool last = shownLevel_ >= toLevel_;
    const double goal = last ? share_ : 1;
    bar_.setScaleX(0);
    // A full bar takes 0.1 seconds, the upper limit. Shares below a third take less: 0.2 gives
    // 0.06.
    rt::tweens().to(running_, bar_, std::min(maxFillTime, fillTime * goal), {{rt::Property::ScaleX, goal * full_}},
                    {.onEnd = [this, last] { last ? finish() : gain(); }});
}

void LevelUpBar::gain() {
    ++shownLevel_;
    // The old level, still in the hide clip, begins to leave first; the new one follows after 160
    // ms.
    rt::frames().after(running_, textDelay, [this] {
        showTxt_.setText(levelText(shownLevel_));
        showClip_.gotoAndPlay(1);
    });
    hideClip_.play();
    flash();
}

void LevelUpBar::flash() {
    const auto look = [this] {
        const float white = float(white_);
        bar_.setColour({{1, 1, 1, float(alpha_)}, {white, white, white, 0}});
    };
    const auto end = [this] {
        bar_.setColour({});
        fill();
    };
    const auto fade = [this, look, end] {
        rt::tweens().to(running_, &alpha_, fadeTime, {rt::TweenedValue(alpha_, 0)}, {.onStep = look, .onEnd = end});
    };
    // First white_ rises to 255, then alpha_ falls to 0, and `look` applies both at each step.
    white_ = 0, alpha_ = 1;
    rt::tweens().to(running_, &white_, whiteTime, {rt::TweenedValue(white_, 255)}, {.onStep = look, .onEnd = fade});
}

void LevelUpBar::showCurrentLevel() {
    showClip_.gotoAndStop(1);
    showTxt_.setText("");
    hideClip_.gotoAndStop(1);
    hideTxt_.setText(levelText(shownLevel_));
}

void LevelUpBar::finish() {
    // Comes first, so that no pending step or second tap gets here again.
    running_.end();
    shownLevel_ = toLevel_;
    bar_.setColour({});
    bar_.setScaleX(float(share_) * full_);
    // The text of the last level may still be appearing.
    if (showClip_.playing())
        showTxt_.setText(levelText(shownLevel_));
    else
        showCurrentLevel();
    // Emptied before the call, so that `done` may start another run() without losing its new
    // callback.
    if (const auto done = std::exchange(done_, nullptr)) done();
}

}  // namespace korvale
