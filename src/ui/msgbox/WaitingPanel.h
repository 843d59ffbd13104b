#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Container.h"

#include <memory>

namespace korvale {

// Blocks input while the client waits for the server. The panel becomes visible after 0.3 s or, on a screen with a
// loading indicator of its own, when the user taps.
class WaitingPanel {
public:
    ~WaitingPanel() { close(); }

    void show();
    void hide();  // call it once for each show()
    bool isShown() const { return shown_ > 0; }

    void addIndicator() { ++indicators_, updateVisibility(); }  // the screen has a loading indicator of its own
    void removeIndicator() { --indicators_, updateVisibility(); }

private:
    void updateVisibility();
    void close();

    int shown_ = 0, indicators_ = 0;
    std::shared_ptr<rt::Container> panel_;
    rt::Scope open_, timeoutScope_;
};

}  // namespace korvale
