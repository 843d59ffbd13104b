#pragma once

#include "runtime/base/Scope.h"

#include <functional>

namespace korvale {

// The panels that come before anything else once the main screen is there: the gifts of the first days, then the daily
// sign-in.
class LoginPopupFlow {
public:
    // Calls back when today is signed, at the latest when the player has closed the sign-in screen.
    void start(std::function<void()> callback);
    bool started() const { return started_; }

private:
    void askForSignIn();
    void finish();

    std::function<void()> callback_;
    bool started_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
