#pragma once

#include "data/ThemeColour.h"
#include "runtime/display/Painter.h"
#include "runtime/display/Shape.h"

namespace rt {
class Container;
}

namespace korvale {

// The page indicator at the lower edge of a list: a dot for each page, or "3/63" if there are too many.
struct PageDots {
    static constexpr float radius = 6, maxStep = 32, minStep = 15, height = 3 * radius;
    static constexpr int maxDots = 20;

    rt::Colour current{themeColour("hi")}, other{themeColour("text2")};

    // Draws the dots on `dots`, or adds a text field to `list` for the number.
    void draw(rt::Container& list, rt::Shape& dots, rt::Point viewport, int pages, int page) const;
};

}  // namespace korvale
