#pragma once

#include "runtime/base/Scope.h"
#include "ui/view/BaseView.h"

#include <deque>
#include <memory>
#include <string>

namespace korvale {

// The news that the player's state shows by itself, over every screen: the server's notices, how the power of a line-up
// changes, and a banner that slides in for each achievement.
class StateNews {
public:
    StateNews();

private:
    void showBanner();

    std::deque<std::string> achievements_;  // the first one is on the screen
    std::unique_ptr<BaseView> banner_;
    rt::Scope scope_;
};

}  // namespace korvale
