#pragma once

#include "runtime/display/Painter.h"
#include "runtime/text/TextLayout.h"

#include <vector>

namespace rt {

// Draws one text with letters made for the size that they have on the screen, on whole pixels.
class GlyphPainter {
public:
    void forget() { scale_ = 0; }  // text or layout have changed

    // Says whether it wants to draw once more: while a text grows or shrinks, its letters are stretched,
    // and they become sharp when it rests.
    bool draw(Painter& painter, const StyledText& text, const TextLayout& layout);

private:
    struct Piece {
        const ImageRegion* letter;  // none: a line
        Rect target;
        Colour colour;
    };
    float restingScale(float scale);
    void place(const StyledText& text, const TextLayout& layout);
    void placeLine(const StyledText& text, const TextLayout& layout, const TextLayout::Line& line, bool rims);

    std::vector<Piece> pieces_;  // in pixels, from the text's origin
    float scale_ = 0;            // that the pieces were made for
    int generation_ = 0;         // of the letters that they show
    float lastScale_ = 0;
    int rests_ = 0;
};

}  // namespace rt
