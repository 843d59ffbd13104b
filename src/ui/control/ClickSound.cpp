/*
 * Plays the click sound, alone or ahead of a tap handler.
 */
#include "ui/control/ClickSound.h"

#include "data/device/SoundManager.h"
#include "runtime/display/DisplayObject.h"

#include <utility>

namespace korvale {

void playClickSound() {
    // Without a sound manager the click stays silent; asking for it here doesn't create one.
    if (SoundManager::exists()) SoundManager::instance().playClick();
}

void onTap(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> tapped) {
    object.clicked.connect(scope, [tapped = std::move(tapped)](rt::PointerEvent&) {
        playClickSound();
        tapped();
    });
}

}  // namespace korvale
