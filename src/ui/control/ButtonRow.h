#pragma once

#include "ui/control/HButton.h"

#include <vector>

namespace korvale {

// A row of buttons without gaps for hidden ones. Badges move along with their buttons.
class ButtonRow {
public:
    void add(HButton& button, rt::DisplayObject* badge = nullptr);
    float repack();  // returns the free width at the end of the row

private:
    struct Place {
        HButton* button;
        rt::DisplayObject* badge;
        rt::Point home, badgeHome;
    };
    std::vector<Place> places_;
};

}  // namespace korvale
