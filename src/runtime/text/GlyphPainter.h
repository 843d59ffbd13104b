#pragma once

#include "runtime/display/Painter.h"
#include "runtime/text/TextLayout.h"

#include <vector>

namespace rt {

// Draws a text with glyphs rendered at their size on the screen, aligned to whole pixels.
class GlyphPainter {
public:
    void reset() { scale_ = 0; }  // call when text or layout have changed

    // Returns whether another frame is needed: while the scale of a text is animated, its old glyphs are stretched;
    // once it is stable, they are rendered again.
    bool draw(Painter& painter, const StyledText& text, const TextLayout& layout);

private:
    struct Piece {
        const ImageRegion* glyph;  // null: an underline or strike-through
        Rect target;
        Colour colour;
    };
    float stableScale(float scale);
    void place(const StyledText& text, const TextLayout& layout);
    void placeLine(const StyledText& text, const TextLayout& layout, const TextLayout::Line& line, bool rims);

    std::vector<Piece> pieces_;  // in pixels, relative to the text's origin
    float scale_ = 0;            // scale of the pieces
    int generation_ = 0;         // of the glyph atlas, when the pieces were created
    float lastScale_ = 0;
    int unchangedFrames_ = 0;
};

}  // namespace rt
