#include "ui/control/ClickSound.h"

#include "data/device/SoundManager.h"

namespace korvale {

void playClickSound() {
    if (SoundManager::exists()) SoundManager::instance().playClick();
}

}  // namespace korvale
