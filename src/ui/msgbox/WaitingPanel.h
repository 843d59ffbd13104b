#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Container.h"

#include <memory>

namespace korvale {

// Keeps the player from the screen while the server is being waited for. It is seen only when that takes longer than
// most answers do; where the screen itself shows what is on its way, only to who taps.
class WaitingPanel {
public:
    ~WaitingPanel() { close(); }

    void show();
    void hide();  // as often as it was shown
    bool isShown() const { return shown_ > 0; }

    void addIndicator() { ++indicators_, appear(); }  // the screen shows it
    void removeSign() { --indicators_, appear(); }

private:
    void appear();
    void close();

    int shown_ = 0, indicators_ = 0;
    std::shared_ptr<rt::Container> panel_;
    rt::Scope open_, limit_;
};

}  // namespace korvale
