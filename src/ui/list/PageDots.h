#pragma once

#include "runtime/display/Painter.h"
#include "runtime/display/Shape.h"

namespace korvale {

// A row of dots, one a page, in the middle of the lower edge of what scrolls.
struct PageDots {
    static constexpr float radius = 6, step = 32;

    rt::Colour current{0xF5CA00, 1}, other{0xDEDEDE, 1};

    void draw(rt::Shape& shape, rt::Point viewport, int pages, int page) const {
        const float row = float(pages) * step - (step - 2 * radius);
        rt::Point at{(viewport.x - row) / 2 + radius, viewport.y - 2 * radius};
        shape.clear();
        for (int i = 0; i < pages; ++i, at.x += step) shape.circle(at, radius, i == page ? current : other);
    }
};

}  // namespace korvale
