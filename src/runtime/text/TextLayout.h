#pragma once

#include "runtime/display/Geometry.h"
#include "runtime/text/TextStyle.h"

#include <cstddef>
#include <optional>
#include <vector>

namespace rt {

class Fonts;

// The box that contains the lines.
struct TextBox {
    std::optional<float> width{}, height{};  // none: unlimited
    bool wrap = false;                       // wraps lines at the width
    bool middle = false;                     // centres the lines vertically
    bool cut = false;                        // replaces text that doesn't fit by "…"
};

// The positions of all characters, in text units.
struct TextLayout {
    struct Line {
        std::size_t begin, end;  // its characters, without the line break
        float top, height, baseline;
        float left, width;    // of its characters
        float ellipsisWidth;  // width of the "…" at its end; 0: none
        float right() const { return left + width; }
    };
    std::vector<Line> lines;  // never empty
    std::vector<float> left;  // x of each character
    float width = 0, height = 0;

    std::size_t lineOf(std::size_t letter) const;
    // The caret position nearest to a point, and the rectangle of a caret.
    std::size_t caretAt(Point point) const;
    Rect caret(std::size_t letter) const;
    // The character at a point.
    std::optional<std::size_t> letterAt(Point point) const;

    static TextLayout of(const StyledText& text, const TextBox& box, Fonts& fonts);
};

}  // namespace rt
