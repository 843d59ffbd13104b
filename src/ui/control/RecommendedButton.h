#pragma once

#include "data/ThemeColour.h"
#include "ui/control/HButton.h"

namespace korvale {

// A button that can be highlighted among several of its kind, e.g. on the most promising card of a list. Its skin is
// `button.advised` of the theme.
class RecommendedButton : public HButton {
public:
    using HButton::HButton;

    void setRecommended(bool most) {
        part("most").setVisible(most);
        text("labelTxt").setTextColour(most ? themeColour("turf.ink") : themeColour("text"));
    }
};

}  // namespace korvale
