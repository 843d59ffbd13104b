#include "ui/control/LevelLockButton.h"

#include "data/Notifiers.h"

namespace korvale {

LevelLockButton::LevelLockButton(Skin skin, int openLevel, rt::Point tipOffset)
    : HButton(std::move(skin)), openLevel_(openLevel), tipOffset_(tipOffset) {
    setPressScale(1);
    UserNotifier::e().onUserLvUpgrade.connect(scope_, [this](std::int32_t level) { lockFor(level); });
}

}  // namespace korvale
