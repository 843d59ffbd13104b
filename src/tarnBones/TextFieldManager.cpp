/*
 * Turns a text into cells of a shared glyph atlas, drawing each character the first time it
 * occurs. Known characters come from a map; new ones are drawn into the page on the CPU, and their
 * rows are then uploaded together. The page is made at the first request with the format of that
 * moment, and cells are handed out row by row and not taken back.
 */
#include "tarnBones/TextFieldManager.h"

#include "runtime/text/Fonts.h"
#include "runtime/text/TextStyle.h"

#include <algorithm>

namespace korvale::tarn {
namespace {
constexpr float baseline = 0.88f;  // as a fraction of a cell's height
}

std::vector<TextFieldManager::Letter> TextFieldManager::getIndexArray(std::string_view text) {
    if (!page_) {
        page_ = std::make_shared<rt::Image>(format.imageSize, format.imageSize);
        index_ = textures_.createTextureByBitmapData(page_);
        textures_.getTarnTexture(index_)->smoothing = TextureSmoothing::None;
    }
    std::vector<Letter> found;
    // Starts as an inverted range, so that a text without new characters uploads nothing. With
    // cells of 14 pixels, new glyphs in rows 0 and 2 give pixel rows 0 to 42.
    int first = format.imageSize, last = 0;  // rows of pixels with new glyphs
    for (const char32_t character : rt::StyledText(text, {}).letters) {
        auto known = letters_.find(character);
        if (known == letters_.end()) {
            known = letters_.emplace(character, draw(character)).first;
            first = std::min(first, known->second.row * format.size);
            last = std::max(last, (known->second.row + 1) * format.size);
        }
        found.push_back(known->second);
    }
    if (last > first)
        textures_.getTarnTexture(index_)->updateTexture(
            {0, float(first), float(format.imageSize), float(last - first)});
    return found;
}

TextFieldManager::Letter TextFieldManager::draw(char32_t character) {
    const rt::Font& font = rt::fonts().find(format.font);
    const rt::Font::Letter letter = font.letter(character);
    Letter cell = next_;
    cell.advance = letter.advance * float(format.size);
    const int cells = format.imageSize / format.size;
    // The cell lies below the last row, which tells callers that it has no glyph. Its advance is
    // still right, so the following letters keep their places.
    if (next_.row >= cells) return cell;  // the atlas page is full
    next_.column = (next_.column + 1) % cells;
    if (next_.column == 0) ++next_.row;

    const rt::GlyphBitmap drawn = font.draw(letter.glyph, {.size = float(format.size), .bold = format.bold});
    const int left = cell.column * format.size, top = cell.row * format.size;
    // For a size of 14 the baseline is at row 12; a glyph with top -10 then begins in row 2 of its
    // cell.
    const int originY = int(baseline * float(format.size)) + drawn.top;
    const auto pixels = page_->writablePixels();
    // Both loops cut the glyph to its cell, so that it can't paint over its neighbours.
    for (int y = std::max(0, -originY); y < drawn.height && y + originY < format.size; ++y)
        for (int x = std::max(0, -drawn.left); x < drawn.width && x + drawn.left < format.size; ++x) {
            const int alpha = drawn.alpha[std::size_t(y) * std::size_t(drawn.width) + std::size_t(x)];
            std::uint8_t* to = &pixels[(std::size_t(top + originY + y) * std::size_t(format.imageSize) +
                                        std::size_t(left + drawn.left + x)) *
                                       4];
            // Premultiplies the colour, as textures expect: 0xFF8000 at alpha 128 is stored as
            // 128, 64, 0.
            for (int i = 0; i < 3; ++i) to[i] = std::uint8_t(int((format.colour >> (16 - 8 * i)) & 0xFF) * alpha / 255);
            to[3] = std::uint8_t(alpha);
        }
    return cell;
}

}  // namespace korvale::tarn
