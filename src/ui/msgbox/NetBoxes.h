#pragma once

#include "protocol/NetHost.h"
#include "runtime/base/Scope.h"

namespace korvale {

// The boxes in which the connection speaks to the player; it writes to the logs too.
class NetBoxes final : public NetHost {
public:
    void showWaiting() override;
    void hideWaiting() override;
    void showErrorMsgBox(int errCode) override;
    void answerTimedOut() override;
    void showTimeoutMessage() override;
    void showSocketMsgBox(std::string_view text) override;

    void trace(Level level, std::string_view tag, std::string_view text) override;
    void gameLog(std::string_view category, std::string_view text) override;

private:
    bool told_ = false;  // requests that fall silent together say so once
    rt::Scope scope_;
};

}  // namespace korvale
