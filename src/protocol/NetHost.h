#pragma once

#include "runtime/base/Log.h"

#include <memory>
#include <string_view>

namespace korvale {

// The interface of the network code to the client: messages to the player, and logs.
class NetHost {
public:
    enum class Level { Warning = 1, Socket = 2 };  // of the engine log

    virtual ~NetHost() = default;

    virtual void showWaiting() {}
    virtual void hideWaiting() {}
    // Shows the waiting panel until the returned handle is destroyed.
    std::shared_ptr<void> waitingPanel() {
        showWaiting();
        return {this, [](NetHost* host) { host->hideWaiting(); }};
    }
    virtual void showErrorMsgBox(int errCode) { rt::logWarning("the server answered with error {}", errCode); }
    // Called if the player has waited for an answer in vain.
    virtual void showTimeoutMessage() {}
    // Shows a message box that ends the application when it is closed.
    virtual void showSocketMsgBox(std::string_view text) { rt::logWarning("connection: {}", text); }

    virtual void trace(Level level, std::string_view tag, std::string_view text) {
        rt::writeLog(level == Level::Warning ? rt::LogLevel::Warning : rt::LogLevel::Info,
                     fmt::format("{}: {}", tag, text));
    }
    virtual void gameLog(std::string_view category, std::string_view text) { rt::logInfo("{}: {}", category, text); }
};

}  // namespace korvale
