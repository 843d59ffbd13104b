#pragma once

#include "ui/module/PopUpPanel.h"

namespace korvale {

// The panel that takes a gift code. What it brings is announced by the server, as all gains are.
class ExchangeCodePanel final : public PopUpPanel {
public:
    ExchangeCodePanel();

private:
    float dimming() const override { return 0.9f; }
    void exchange();

    rt::TextInput& code_ = input("txtInput");
    HButton cancelBtn_{clip("mcCanel")}, okBtn_{clip("mcOk")};
};

}  // namespace korvale
