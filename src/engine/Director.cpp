#include "engine/Director.h"

#include <utility>

namespace korvale {

Director::Director(rt::Stage& stage, rt::Frames& frames)
    : layers(stage), timers(frames.clock()), stage_(stage), frames_(frames) {
    frames.every(scope_, [this] { onEnterFrame(); });
    stage.resized.connect(
        scope_, [this] { events.dispatchEventWith(*this, "stageResize"); }, -1);
}

void Director::onEnterFrame() {
    enterFrames.update();
    timers.update();
    delays.update();
}

void Director::resetDebugValue() {
    const auto on = [this](const char* key) { return paraments.getParamentValue(key) == "true"; };
    log.isTrace = on("isTrace");
    log.isWebTrace = on("isWebTrace");
    log.isDebugConsoleTrace = on("isDebugConsoleTrace");
    canOpenDebugConsole = on("canOpenDebugConsole");
}

void Director::pause() {
    if (pausedRate_) return;
    pausedRate_ = frames_.rate();
    frames_.setRate(0);
    mask_->clear();
    mask_->rect({0, 0, float(stage_.stageWidth()), float(stage_.stageHeight())}, rt::Colour{0xFF0000, 0});
    stage_.add(mask_);
}

void Director::resume() {
    if (!pausedRate_) return;
    frames_.setRate(*std::exchange(pausedRate_, std::nullopt));
    stage_.remove(*mask_);
}

}  // namespace korvale
