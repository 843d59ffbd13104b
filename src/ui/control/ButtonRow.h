#pragma once

#include "ui/control/HButton.h"

#include <vector>

namespace korvale {

// Buttons that close ranks over those that aren't shown, each with the badge on it.
class ButtonRow {
public:
    void add(HButton& button, rt::DisplayObject* badge = nullptr);
    float repack();  // tells how much of the row is free now

private:
    struct Place {
        HButton* button;
        rt::DisplayObject* badge;
        rt::Point home, badgeHome;
    };
    std::vector<Place> places_;
};

}  // namespace korvale
