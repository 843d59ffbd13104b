#pragma once

#include "runtime/display/Geometry.h"
#include "runtime/text/TextStyle.h"

#include <cstddef>
#include <optional>
#include <vector>

namespace rt {

class Fonts;

// The room in which lines may stand.
struct TextBox {
    std::optional<float> width{}, height{};  // without: as much as the text takes
    bool wrap = false;                       // lines end at the width
    bool middle = false;                     // the lines stand in the middle of the height, not at its top
    bool cut = false;                        // what finds no room gives way to "…"
};

// The places of all letters, in the units of their sizes.
struct TextLayout {
    struct Line {
        std::size_t begin, end;  // its letters, without the sign that ends it
        float top, height, baseline;
        float left, width;  // of its letters
        float dots;         // width of the "…" behind them; 0: none
        float right() const { return left + width; }
    };
    std::vector<Line> lines;  // never empty
    std::vector<float> left;  // of each letter
    float width = 0, height = 0;

    std::size_t lineOf(std::size_t letter) const;
    // Before which letter the caret stands that is nearest to a point, and how it stands there.
    std::size_t caretAt(Point point) const;
    Rect caret(std::size_t letter) const;
    // The letter that covers a point.
    std::optional<std::size_t> letterAt(Point point) const;

    static TextLayout of(const StyledText& text, const TextBox& box, Fonts& fonts);
};

}  // namespace rt
