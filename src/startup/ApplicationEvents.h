#pragma once

#include "runtime/base/Scope.h"
#include "startup/ErrorPanel.h"

#include <memory>

namespace korvale {

class ButtonMsgBox;

// Handles events of the device and the publisher's platform while the game is running: the back key and other ways to
// exit, calls from outside, uncaught exceptions.
class ApplicationEvents {
public:
    ApplicationEvents();
    ~ApplicationEvents();

    bool asksBeforeExit = false;  // set when the startup has finished

private:
    void showExitDialog();

    ErrorPanel errors_;
    std::weak_ptr<ButtonMsgBox> exitDialog_;
    rt::Scope scope_;
};

}  // namespace korvale
