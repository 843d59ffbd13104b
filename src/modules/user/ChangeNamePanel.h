#pragma once

#include "ui/control/HButton.h"

#include <string>
#include <string_view>

namespace korvale {

// The panel that renames the player's club. It slides in from below.
class ChangeNamePanel final : public BaseView {
public:
    ChangeNamePanel();

    void show(const std::string& currentName);
    void hide();

    static const char* errorText(std::string_view name);  // null: the name is valid

private:
    void showPrice();
    void rename();
    void slideTo(float y, std::function<void()> done = {});

    rt::TextInput& name_ = input("nameInputTxt");
    rt::DisplayObject &price_ = part("mcMoney"), &free_ = part("txtMian");
    HButton cancelBtn_{clip("cancelBtn")}, okBtn_{clip("okBtn")}, randomBtn_{clip("randomBtn")};
    rt::Scope sliding_;
};

}  // namespace korvale
