/*
 * Runs a bar from empty to full over and over until leave(), and emits `filled` after each run.
 */
#include "modules/players/UpProgressPanel.h"

#include "runtime/motion/Tweens.h"

namespace korvale {
namespace {

constexpr double fillFrames = 50;

}  // namespace

UpProgressPanel::UpProgressPanel() : PopUpPanel("assets.player.UpProgressPanelSkin") {
    card_.placeIn(clip("avatarHolder"));
}

void UpProgressPanel::show(const PlayerInfo& player, const LineupInfo& lineup) {
    card_.show(player, lineup);
    open();
    fill();
}

void UpProgressPanel::fill() {
    bar_.setWidth(0);
    rt::tweens().to(filling_, bar_, fillFrames, {{rt::Property::Width, full_}},
                    {.ease = rt::Ease::Linear, .inFrames = true, .onEnd = [this] {
                         // The next run starts before the signal goes out, so a listener that
                         // calls leave() ends that run too.
                         fill();
                         filled.emit();
                     }});
}

void UpProgressPanel::leave() {
    // Ends the bar even if the panel has already been closed.
    filling_.end();
    if (isOpen()) PopLayerManager::instance().flyOut(*this);
}

}  // namespace korvale
