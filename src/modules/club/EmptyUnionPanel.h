#pragma once

#include "ui/control/TabPanel.h"

namespace korvale {

// The way into a club for who has none: one that is there already, or one of his own.
class EmptyUnionPanel final : public TabPanel {
public:
    explicit EmptyUnionPanel(Skin skin);

    void show();  // begins with the clubs that there are
};

}  // namespace korvale
