#pragma once

#include "ui/control/HButton.h"
#include "ui/control/TabPanel.h"
#include "ui/list/HDisplayObjectList.h"

namespace korvale {

// The page to found a club, with its name, manifesto and emblem on a pennant.
class UnionCreatePanel final : public IPanel {
public:
    explicit UnionCreatePanel(Skin skin);

    void show() override;

private:
    void create();

    rt::TextInput &name_ = input("nameTxt"), &desc_ = input("descTxt");
    HDisplayObjectList icons_{clip("iconHolder"), {880, 150}};
    HButton createBtn_{clip("createBtn")};
};

}  // namespace korvale
