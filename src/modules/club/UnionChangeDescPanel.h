#pragma once

#include "ui/control/HButton.h"
#include "ui/module/PopUpPanel.h"

namespace korvale {

// Lets the leader change the club's manifesto or dissolve the club.
class UnionChangeDescPanel final : public PopUpPanel {
public:
    UnionChangeDescPanel();

    HButton dissolve{clip("dissolveBtn")};  // handled by the owner of the panel

private:
    void onOpen() override;
    void change();

    rt::TextInput& desc_ = input("txtDesc");
    HButton okBtn_{clip("okBtn")}, cancelBtn_{clip("cancelBtn")};
};

}  // namespace korvale
