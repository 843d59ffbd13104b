#pragma once

#include "runtime/base/Scope.h"

#include <deque>
#include <memory>
#include <string>

namespace korvale {

// The news that the player's state shows by itself, over every screen: the server's notices, how the power of a line-up
// changes, and for each achievement a referee with a golden card. He never runs into other joy.
class GlobalNotifications {
public:
    GlobalNotifications();
    ~GlobalNotifications();

private:
    class Referee;

    void showNext();

    std::deque<std::string> achievements_;  // the first one is on the screen, or comes next
    std::unique_ptr<Referee> referee_;
    rt::Scope scope_;
};

}  // namespace korvale
