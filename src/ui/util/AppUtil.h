#pragma once

#include "engine/Notifier.h"

#include <string_view>

namespace korvale {

// The way out of the application.
struct AppUtil : Notifier<AppUtil> {
    // Told first: the publisher's platform hears that the player goes, and lets go what it holds.
    rt::Signal<> leaving;

    static void exit();

    // That the connection is lost; with `exitAfterwards` the answer ends the application.
    static void showSocketMsg(std::string_view text, bool exitAfterwards = false, std::string_view title = "Socket");
};

}  // namespace korvale
