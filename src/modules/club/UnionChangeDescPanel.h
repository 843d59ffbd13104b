#pragma once

#include "ui/control/HButton.h"
#include "ui/module/PopUpPanel.h"

namespace korvale {

// The panel on which the chairman writes the club's manifesto, or ends the club.
class UnionChangeDescPanel final : public PopUpPanel {
public:
    UnionChangeDescPanel();

    HButton dissolve{clip("dissolveBtn")};  // the chairman's way out of his club

private:
    void onOpen() override;
    void change();

    rt::TextInput& desc_ = input("txtDesc");
    HButton okBtn_{clip("okBtn")}, cancelBtn_{clip("cancelBtn")};
};

}  // namespace korvale
