#pragma once

#include "ui/control/TabPanel.h"

namespace korvale {

// The pages for who has no club: the clubs that he can join, and the founding of his own.
class EmptyUnionPanel final : public TabPanel {
public:
    explicit EmptyUnionPanel(Skin skin);

    void show();  // begins with the clubs that there are
};

}  // namespace korvale
