#pragma once

#include "ui/control/HButton.h"
#include "ui/control/TabPanel.h"
#include "ui/list/HDisplayObjectList.h"

namespace korvale {

// The page on which a club is founded: its name, its manifesto and its crest, on the pennant that will hang in its
// hall.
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
