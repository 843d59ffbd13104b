#pragma once

#include "engine/Notifier.h"

#include <string_view>

namespace korvale {

// Exits the application, and shows when the connection is lost.
struct AppUtil : Notifier<AppUtil> {
    // Emitted before the exit, so that the publisher's SDK can release its resources.
    rt::Signal<> leaving;

    static void exit();

    // Shows that the connection is lost. With `exitAfterwards`, the button exits the application.
    static void showSocketMsg(std::string_view text, bool exitAfterwards = false, std::string_view title = "Socket");
};

}  // namespace korvale
