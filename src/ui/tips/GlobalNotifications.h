#pragma once

#include "runtime/base/Scope.h"

#include <deque>
#include <memory>
#include <string>

namespace korvale {

// Shows notifications over every screen: the server's notices, changes of fighting power, and completed achievements.
// Achievements wait until matches and celebrations are over.
class GlobalNotifications {
public:
    GlobalNotifications();
    ~GlobalNotifications();

private:
    class Referee;

    void showNext();

    std::deque<std::string> achievements_;  // the first one is being shown, or is next
    std::unique_ptr<Referee> referee_;
    rt::Scope scope_;
};

}  // namespace korvale
