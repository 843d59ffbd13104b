#pragma once

#include "protocol/NetHost.h"

namespace korvale {

// What the connection has to tell the player, and the logs.
class NetBoxes final : public NetHost {
public:
    void showWaiting() override;
    void hideWaiting() override;
    void showErrorMsgBox(int errCode) override;
    void showSocketMsgBox(std::string_view text) override;

    void trace(Level level, std::string_view tag, std::string_view text) override;
    void gameLog(std::string_view category, std::string_view text) override;
};

}  // namespace korvale
