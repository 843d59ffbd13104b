#pragma once

#include "ui/control/HButton.h"
#include "ui/module/PopUpPanel.h"

namespace korvale {

// Another manifesto for the club.
class UnionChangeDescPanel final : public PopUpPanel {
public:
    UnionChangeDescPanel();

private:
    void onOpen() override;
    void change();

    rt::TextInput& desc_ = input("txtDesc");
    HButton okBtn_{clip("okBtn")}, cancelBtn_{clip("cancelBtn")};
};

}  // namespace korvale
