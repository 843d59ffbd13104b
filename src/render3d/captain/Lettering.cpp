/*
 * Renders a text into one coverage bitmap and samples it at any point. letter draws the glyphs
 * first to learn their common bounds, then copies them into a bitmap that fits tightly.
 * Lettering::at reads that bitmap with fractions of its size, so callers choose the printed size
 * themselves.
 */
#include "render3d/captain/Lettering.h"

#include "runtime/base/Utf8.h"
#include "runtime/text/Fonts.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

namespace korvale::captain {

float Lettering::at(float x, float y) const {
    if (x <= 0 || y <= 0 || x >= 1 || y >= 1) return 0;
    // Pixel centres lie at half positions: in a width of 4, x = .5 gives 1.5, the mean of pixels 1
    // and 2. Neighbours outside count as 0, which softens the border.
    x = x * float(width) - .5f, y = y * float(height) - .5f;
    const int left = int(std::floor(x)), top = int(std::floor(y));
    const auto pixel = [&](int column, int row) {
        if (column < 0 || row < 0 || column >= width || row >= height) return 0.f;
        return float(alpha[std::size_t(row) * std::size_t(width) + std::size_t(column)]) / 255;
    };
    const float across = x - float(left);
    return std::lerp(std::lerp(pixel(left, top), pixel(left + 1, top), across),
                     std::lerp(pixel(left, top + 1), pixel(left + 1, top + 1), across), y - float(top));
}

Lettering letter(std::string_view text) {
    constexpr float size = 160;
    const rt::Font& font = rt::fonts().find("");
    struct Place {
        rt::GlyphBitmap letter;
        int left;
    };
    std::vector<Place> places;
    float pen = 0;
    int left = 0, right = 0, top = 0, bottom = 0;
    for (const char32_t character : rt::utf8::decode(text)) {
        const rt::Font::Letter letter = font.letter(character);
        Place place{font.draw(letter.glyph, {.size = size, .rim = size / 44, .bold = true}), 0};
        // Only the place is rounded; the pen keeps its fraction, so errors do not add up along the
        // word.
        place.left = int(std::lround(pen)) + place.letter.left;
        pen += letter.advance * size;
        // A blank moves the pen but must not widen the bounds. Text without any visible glyph ends
        // as a bitmap of 0 by 0.
        if (place.letter.alpha.empty()) continue;
        const int end = place.left + place.letter.width, foot = place.letter.top + place.letter.height;
        const bool first = places.empty();
        left = first ? place.left : std::min(left, place.left), right = first ? end : std::max(right, end);
        top = first ? place.letter.top : std::min(top, place.letter.top);
        bottom = first ? foot : std::max(bottom, foot);
        places.push_back(std::move(place));
    }
    Lettering word{right - left, bottom - top, {}};
    word.alpha.resize(std::size_t(word.width) * std::size_t(word.height));
    for (const auto& [letter, at] : places)
        for (int y = 0; y < letter.height; ++y)
            for (int x = 0; x < letter.width; ++x) {
                std::uint8_t& pixel = word.alpha[std::size_t(letter.top - top + y) * std::size_t(word.width) +
                                                 std::size_t(at - left + x)];
                // Rims of neighbouring letters can overlap, and the maximum keeps the later letter
                // from erasing the earlier one.
                pixel = std::max(pixel, letter.alpha[std::size_t(y) * std::size_t(letter.width) + std::size_t(x)]);
            }
    return word;
}

}  // namespace korvale::captain
