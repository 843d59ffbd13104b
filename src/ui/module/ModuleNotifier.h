#pragma once

#include "engine/Notifier.h"

#include <string>

namespace korvale {

// Tells of every module that has come to the screen or left it.
struct ModuleNotifier : Notifier<ModuleNotifier> {
    rt::Signal<const std::string&> onShowModule, onHideModule;
    rt::Signal<> onChangeBar;  // a full screen wants the bar with the player's money, or no longer
    // The player goes back to the main screen. What is no module, but lies over it, closes now.
    rt::Signal<> onBackToMain;
};

}  // namespace korvale
