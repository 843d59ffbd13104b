#pragma once

#include "data/ThemeColour.h"
#include "ui/control/HButton.h"

namespace korvale {

// A button of which there are several alike, as in the cards of a list: green on the most promising one, quiet on the
// others. Its skin is `button.advised` of the theme.
class RecommendedButton : public HButton {
public:
    using HButton::HButton;

    void setRecommended(bool most) {
        part("most").setVisible(most);
        text("labelTxt").setTextColour(most ? themeColour("turf.ink") : themeColour("text"));
    }
};

}  // namespace korvale
