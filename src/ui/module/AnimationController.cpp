/*
 * Plays the clip while play() is in force and the pop layer is empty. follow() checks both when
 * play() is called and when a panel comes or goes; wanted_ outlasts the pause, so the clip resumes
 * by itself.
 */
#include "ui/module/AnimationController.h"

#include "engine/LayerManager.h"
#include "ui/view/CallLater.h"

namespace korvale {

AnimationController::AnimationController(rt::Clip& clip, bool loop) : clip_(clip) {
    clip.setInteractive(false);
    clip.stop();
    clip.setAction(clip.totalFrames(), [this, loop] {
        // Stops before emitting, so that a handler can call play() again.
        if (!loop) stop();
        roundComplete.emit();
    });
    // The clip can outlive this object, whose pointer the action holds.
    scope_.atEnd([kept = clip.shared_from_this(), last = clip.totalFrames()] {
        static_cast<rt::Clip&>(*kept).setAction(last, {});
    });
    rt::Container& panels = LayerManager::instance().getLayerByName(layer::pop);
    panels.added.connect(scope_, [this](rt::DisplayObject&) { follow(); });
    // `removing` is emitted before the panel is removed.
    panels.removing.connect(scope_, [this](rt::DisplayObject&) { rt::frames().next(scope_, [this] { follow(); }); });
}

void AnimationController::play(int frame) {
    wanted_ = true;
    if (frame > 0) clip_.gotoAndStop(frame);
    follow();
}

void AnimationController::stop(int frame) {
    wanted_ = false;
    frame > 0 ? clip_.gotoAndStop(frame) : clip_.stop();
}

void AnimationController::follow() {
    const bool covered = LayerManager::instance().getLayerByName(layer::pop).count() > 0;
    wanted_ && !covered ? clip_.play() : clip_.stop();
}

}  // namespace korvale
