#pragma once

#include "ui/module/PopUpPanel.h"

namespace korvale {

// Redeems a gift code. Its gains arrive by a push, as all gains do.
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
