#pragma once

#include "runtime/base/Log.h"

#include <memory>
#include <string_view>

namespace korvale {

// The client above the connection, for what this asks of it: the widgets and the logs implement it.
class NetHost {
public:
    enum class Level { Warning = 1, Socket = 2 };  // of the engine log

    virtual ~NetHost() = default;

    virtual void showWaiting() {}
    virtual void hideWaiting() {}
    // Up as long as somebody keeps what this gives.
    std::shared_ptr<void> waitingPanel() {
        showWaiting();
        return {this, [](NetHost* host) { host->hideWaiting(); }};
    }
    virtual void showErrorMsgBox(int errCode) { rt::logWarning("the server answered with error {}", errCode); }
    // The server has kept silent for too long: nobody knows what the request has done, and the player is told where he
    // waited for it.
    virtual void answerTimedOut() {}
    virtual void showTimeoutMessage() {}
    // A box whose dismissal ends the application.
    virtual void showSocketMsgBox(std::string_view text) { rt::logWarning("connection: {}", text); }

    virtual void trace(Level level, std::string_view tag, std::string_view text) {
        rt::writeLog(level == Level::Warning ? rt::LogLevel::Warning : rt::LogLevel::Info,
                     fmt::format("{}: {}", tag, text));
    }
    virtual void gameLog(std::string_view category, std::string_view text) { rt::logInfo("{}: {}", category, text); }
};

}  // namespace korvale
