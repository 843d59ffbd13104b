#pragma once

#include "ui/module/ModuleView.h"

namespace korvale {

// Takes a gift code. What it brings is announced by the server, as all gains are.
class ExchangeCodePanel final : public ModuleView {
public:
    ExchangeCodePanel();

    void open() { PopLayerManager::instance().openPanel(*this, layer::pop, 0.9f); }

private:
    void close() { PopLayerManager::instance().closePanel(*this); }
    void exchange();

    rt::TextInput& code_ = input("txtInput");
    HButton cancelBtn_{clip("mcCanel")}, okBtn_{clip("mcOk")};
};

}  // namespace korvale
