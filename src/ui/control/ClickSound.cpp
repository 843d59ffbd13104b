#include "ui/control/ClickSound.h"

#include "startup/SoundManager.h"

namespace korvale {

void playClickSound() {
    if (SoundManager::stands()) SoundManager::instance().playClick();
}

}  // namespace korvale
