#pragma once

#include "data/ThemeColour.h"
#include "runtime/display/Painter.h"
#include "runtime/display/Shape.h"

namespace rt {
class Container;
}

namespace korvale {

// The pages of what scrolls, in the middle of its lower edge: a dot for each, or their number, "3/63", when they are
// too many for that.
struct PageDots {
    static constexpr float radius = 6, widest = 32, closest = 15, height = 3 * radius;
    static constexpr int most = 20;

    rt::Colour current{themeColour("hi")}, other{themeColour("text2")};

    // The dots are drawn on the shape; for the number the list gets a field.
    void draw(rt::Container& list, rt::Shape& dots, rt::Point viewport, int pages, int page) const;
};

}  // namespace korvale
