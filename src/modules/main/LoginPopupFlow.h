#pragma once

#include "runtime/base/Scope.h"

#include <functional>

namespace korvale {

// After the login, requests the state of the seven-day gifts and of the daily sign-in, which their buttons and badges
// on the main screen show.
class LoginPopupFlow {
public:
    // Calls back when the player has signed in today, or has closed the sign-in screen.
    void start(std::function<void()> callback);
    bool started() const { return started_; }

private:
    void askForSignIn();
    void finish();

    std::function<void()> callback_;
    bool started_ = false;
    rt::Scope scope_, requesting_;
};

}  // namespace korvale
