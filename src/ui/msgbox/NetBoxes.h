#pragma once

#include "protocol/NetHost.h"
#include "runtime/base/Scope.h"

namespace korvale {

// Connects the network code with dialogs, the waiting panel and the logs.
class NetBoxes final : public NetHost {
public:
    void showWaiting() override;
    void hideWaiting() override;
    void showErrorMsgBox(int errCode) override;
    void showTimeoutMessage() override;
    void showSocketMsgBox(std::string_view text) override;

    void trace(Level level, std::string_view tag, std::string_view text) override;
    void gameLog(std::string_view category, std::string_view text) override;

private:
    bool timeoutShown_ = false;  // so that several timeouts show one message
    rt::Scope scope_;
};

}  // namespace korvale
