/*
 * Shows a button while the user is below a level: with 20 as `openLevel_`, it is visible at 19 and
 * hidden at 20.
 */
#include "ui/control/LevelLockButton.h"

#include "data/Notifiers.h"
#include "data/user/UserData.h"

namespace korvale {

LevelLockButton::LevelLockButton(Skin skin, int openLevel, rt::Point tipOffset)
    : HButton(std::move(skin)), openLevel_(openLevel), tipOffset_(tipOffset) {
    setPressScale(1);
    // Read on entering the stage, so the button is right from the start; later level-ups arrive
    // through the notifier.
    content().enteredStage.connect(scope_, [this] { setVisible(UserData::instance().userInfo.lv() < openLevel_); });
    UserNotifier::e().onUserLvUpgrade.connect(scope_, [this](std::int32_t level) { setVisible(level < openLevel_); });
}

}  // namespace korvale
