#pragma once

#include "ui/control/TabPanel.h"

namespace korvale {

// The pages for players without a club: a list of clubs to join, and the creation of a new one.
class EmptyUnionPanel final : public TabPanel {
public:
    explicit EmptyUnionPanel(Skin skin);

    void show();  // starts with the list
};

}  // namespace korvale
