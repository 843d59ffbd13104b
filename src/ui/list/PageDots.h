#pragma once

#include "runtime/display/Painter.h"
#include "runtime/display/Shape.h"

#include <algorithm>

namespace korvale {

// A row of dots, one a page, in the middle of the lower edge of what scrolls. Many dots stand closer; more than have
// room aren't drawn.
struct PageDots {
    static constexpr float radius = 6, widest = 32, closest = 15, height = 3 * radius;

    rt::Colour current{0xF5CA00, 1}, other{0xDEDEDE, 1};

    void draw(rt::Shape& shape, rt::Point viewport, int pages, int page) const {
        shape.clear();
        if (pages < 1) return;
        const float step = pages > 1 ? std::min(widest, (viewport.x - 2 * radius) / float(pages - 1)) : widest;
        if (step < closest) return;
        const float row = float(pages - 1) * step + 2 * radius;
        rt::Point at{(viewport.x - row) / 2 + radius, viewport.y - 2 * radius};
        for (int i = 0; i < pages; ++i, at.x += step) shape.circle(at, radius, i == page ? current : other);
    }
};

}  // namespace korvale
