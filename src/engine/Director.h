#pragma once

#include "engine/DelayFrameManager.h"
#include "engine/Design.h"
#include "engine/EnterFrameManager.h"
#include "engine/EventManager.h"
#include "engine/GMParaments.h"
#include "engine/LayerManager.h"
#include "engine/LogManager.h"
#include "engine/RightMenu.h"
#include "engine/TimerManager.h"
#include "engine/TweenManager.h"
#include "runtime/Frames.h"

namespace korvale {

// The engine: owns its managers and updates them in every logical frame, in a fixed order.
class Director : public rt::Current<Director> {
public:
    static constexpr int originalStageWidth = int(design::width), originalStageHeight = int(design::height);
    static constexpr int stage2dHalfWidth = originalStageWidth / 2, stage2dHalfHeight = originalStageHeight / 2;

    explicit Director(rt::Stage& stage = rt::stage(), rt::Frames& frames = rt::frames());
    static Director& instance() { return current(); }

    rt::Stage& stage2d() const { return stage_; }

    // Stops the logical frames, and with them all managers, and blocks the pointer.
    void pause();
    void resume();
    bool isPause() const { return pausedRate_.has_value(); }

    // The log comes first because the others write to it.
    LogManager log;
    LayerManager layers;
    EnterFrameManager enterFrames;
    TimerManager timers;
    DelayFrameManager delays;
    EventManager events;
    TweenManager tweens;
    GMParaments paraments;
    RightMenu contextMenu;

    bool isPerfectAnimation = true, isPerfectFilter = true;
    bool canOpenDebugConsole = false;
    void resetDebugValue();  // reads the log's switches from `paraments`

    void addToLayer(std::string_view name, const std::shared_ptr<rt::DisplayObject>& child, LayerOptions options = {}) {
        layers.addToLayer(name, child, options);
    }
    void removeToLayer(std::string_view name, rt::DisplayObject& child) { layers.removeToLayer(name, child); }
    rt::Container& getLayer(std::string_view name) const { return layers.getLayerByName(name); }

private:
    void onEnterFrame();

    rt::Stage& stage_;
    rt::Frames& frames_;
    std::shared_ptr<rt::Shape> mask_ = rt::make<rt::Shape>();
    std::optional<int> pausedRate_;
    rt::Scope scope_;
};

}  // namespace korvale
