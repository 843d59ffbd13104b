/*
 * Paints a laid out text from a list of glyph pictures and rule boxes that is kept between frames.
 * draw() takes the scale from the painter's matrix and has place() rebuild the list only if the
 * raster scale or the atlas generation has changed. The pieces point into the atlas, so they must
 * not be painted after it was cleared. draw() returns true while the glyphs are rendered for
 * another scale than the current one.
 */
#include "runtime/text/GlyphPainter.h"

#include "runtime/text/Fonts.h"

#include <cmath>
#include <utility>

namespace rt {
namespace {

constexpr float underlineOffset = 0.12f, strikeOffset = -0.36f, ruleWidth = 0.05f;  // in ems, relative to the baseline

// Splits a pen position into whole pixels and the subpixel offset of the glyph. Latin glyphs are positioned in quarters
// of a pixel for even spacing. Chinese glyphs are aligned to whole pixels, so that each needs to be rendered only once.
std::pair<float, float> splitPosition(float pen, char32_t letter) {
    if (letter >= 0x2E80) return {std::round(pen), 0};
    // Pen 10.3 becomes 10.25, so pixel 10 and offset 0.25; 10.9 becomes pixel 11 and offset 0.
    // Rounding before the split keeps the offset below 1.
    const float quarters = std::round(pen * 4) / 4;
    return {std::floor(quarters), quarters - std::floor(quarters)};
}

}  // namespace

// Keeps the old raster scale while the scale is changing, so that an animation doesn't render all
// glyphs in each frame. A new scale is taken once it has come four times in succession, or at once
// if it is too far off: from 1, a jump to 1.6 counts at once, 1.2 has to settle.
float GlyphPainter::stableScale(float scale) {
    constexpr int minUnchangedFrames = 3;
    unchangedFrames_ = std::exchange(lastScale_, scale) == scale ? unchangedFrames_ + 1 : 0;
    const bool isFarOff = scale > scale_ * 1.5f || scale < scale_ / 3;
    return unchangedFrames_ >= minUnchangedFrames || isFarOff ? scale : scale_;
}

bool GlyphPainter::draw(Painter& painter, const StyledText& text, const TextLayout& layout) {
    const Matrix matrix = painter.look.matrix;
    // The length of (c, d) doesn't change with rotation. Rounding makes scales equal that differ
    // only by float noise.
    const float currentScale = std::round(std::hypot(matrix.c, matrix.d) * 1024) / 1024;
    // Leaving here also keeps 0 free to mean that nothing has been placed yet.
    if (currentScale == 0) return false;
    const float scale = scale_ == 0 ? currentScale : stableScale(currentScale);
    // The exchange must come first, because place() reads the new scale_.
    if (std::exchange(scale_, scale) != scale || generation_ != fonts().atlas.generation()) place(text, layout);

    // Unrotated text at its raster scale is moved to whole pixels and stays sharp. Otherwise the
    // raster scale is divided out: glyphs rendered for 2 and shown at 2.5 are enlarged by 1.25.
    const bool exact = matrix.b == 0 && matrix.c == 0 && std::abs(matrix.a - scale) < 0.001f && scale == currentScale;
    painter.look.matrix = exact ? Matrix::translation(std::round(matrix.tx), std::round(matrix.ty))
                                : matrix * Matrix::scaling(1 / scale, 1 / scale);
    for (const Piece& piece : pieces_) {
        if (piece.glyph)
            painter.picture(*piece.glyph, piece.target, piece.colour);
        else
            painter.box({.area = piece.target, .fill = piece.colour});
    }
    painter.look.matrix = matrix;
    return scale != currentScale;
}

void GlyphPainter::place(const StyledText& text, const TextLayout& layout) {
    // This may clear the atlas, so it has to run before the generation is read and before any
    // piece points to a glyph.
    fonts().atlas.limitSize();
    generation_ = fonts().atlas.generation();
    pieces_.clear();
    // Pieces are painted in order, so all rims lie below all letters, including those of
    // neighbours.
    for (const bool rims : {true, false})
        for (const TextLayout::Line& line : layout.lines) placeLine(text, layout, line, rims);
}

void GlyphPainter::placeLine(const StyledText& text, const TextLayout& layout, const TextLayout::Line& line,
                             bool rims) {
    const float base = std::round(line.baseline * scale_);
    // Steps through adjacent runs until one reaches the end of the line.
    for (const StyledText::Run* run = &text.runAt(line.begin);; ++run) {
        const TextStyle& style = run->style;
        const Font& font = fonts().find(style.font);
        const auto put = [&](char32_t letter, float left) {
            const auto [pixel, subpixel] = splitPosition(left * scale_, letter);
            const GlyphStyle look{style.size * scale_, subpixel, rims ? style.glow->width * scale_ : 0, style.bold};
            // Elements of an unordered_map keep their address when it grows, so pieces can point
            // to them.
            const GlyphAtlas::Glyph& glyph = fonts().atlas.find(font, font.letter(letter).glyph, look);
            const Rect& area = glyph.image.pixels;
            if (glyph.image)
                pieces_.push_back({&glyph.image,
                                   {pixel + glyph.offset.x, base + glyph.offset.y, area.width, area.height},
                                   rims ? style.glow->colour : style.colour});
        };
        const std::size_t begin = std::max(run->begin, line.begin), end = std::min(text.endOf(*run), line.end);
        const bool last = end == line.end;
        if (!rims || style.glow) {
            for (std::size_t i = begin; i < end; ++i) put(text.letters[i], layout.left[i]);
            // The ellipsis takes the style of the line's last run.
            if (last && line.ellipsisWidth > 0) put(U'…', line.right());
        }
        const auto addRule = [&](float place) {
            const float left = layout.left[begin] * scale_;
            // At the end of a line, the next letter can't give the right edge, as it isn't on this
            // line.
            const float right = (last ? line.right() : layout.left[end]) * scale_;
            // Size 60 gives 3 pixels; small text still gets 1.
            const float thickness = std::max(1.f, std::round(ruleWidth * style.size * scale_));
            pieces_.push_back({nullptr,
                               {std::round(left), std::round(base + place * style.size * scale_),
                                std::round(right - left), thickness},
                               style.colour});
        };
        if (!rims && style.underline && begin < end) addRule(underlineOffset);
        if (!rims && style.strike && begin < end) addRule(strikeOffset);
        if (last) return;
    }
}

}  // namespace rt
