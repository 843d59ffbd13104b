/*
 * Tracks the held keys and, on a click with Alt and Shift down, emits one of two signals: levelUp
 * if Control is held too, otherwise hideGuide.
 */
#include "modules/guide/DevelopmentTaps.h"

#include "runtime/display/ModifierKeys.h"
#include "runtime/display/Stage.h"

namespace korvale {

DevelopmentTaps::DevelopmentTaps() {
    rt::stage().keyDown.connect(scope_, [this](rt::KeyEvent& key) { held_.insert(key.code); });
    rt::stage().keyUp.connect(scope_, [this](rt::KeyEvent& key) { held_.erase(key.code); });
    rt::stage().clicked.connect(scope_, [this](rt::PointerEvent&) {
        if (!held_.contains(rt::key::Alt) || !held_.contains(rt::key::Shift)) return;
        (held_.contains(rt::key::Control) ? levelUp : hideGuide).emit();
    });
}

}  // namespace korvale
