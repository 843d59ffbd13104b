#pragma once

#include "runtime/base/Scope.h"
#include "startup/ErrorPanel.h"

#include <memory>

namespace korvale {

class ButtonMsgBox;

// The reports of the device and the publisher's platform to the running game: the back key and other ways out, calls
// from outside, faults that nobody caught.
class ApplicationEvents {
public:
    ApplicationEvents();
    ~ApplicationEvents();

    bool asksBeforeExit = false;  // once there is something to lose

private:
    void showExitDialog();

    ErrorPanel errors_;
    std::weak_ptr<ButtonMsgBox> exitDialog_;
    rt::Scope scope_;
};

}  // namespace korvale
