#pragma once

#include "engine/Notifier.h"

#include <string>

namespace korvale {

// Emitted when modules are shown or hidden.
struct ModuleNotifier : Notifier<ModuleNotifier> {
    rt::Signal<const std::string&> onShowModule, onHideModule;
    rt::Signal<> onChangeBar;  // a full screen shows or hides the bar with the user's money
    // The user returns to the main screen. Overlays that aren't modules must close.
    rt::Signal<> onBackToMain;
};

}  // namespace korvale
