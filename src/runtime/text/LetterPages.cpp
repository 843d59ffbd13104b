/*
 * Keeps drawn letters on shared alpha images. On a miss, find() has the font draw the letter,
 * pack() copies the bitmap to the last page, and place() chooses its spot there. If a page is
 * needed beyond the limit, all pages and letters are dropped and generation_ grows.
 */
#include "runtime/text/LetterPages.h"

#include <algorithm>
#include <cmath>

namespace rt {

namespace {
constexpr int side = 2048;
constexpr std::size_t mostPages = 3;
constexpr int gap = 1;  // so that smoothing never sees a neighbour
}  // namespace

std::size_t LetterPages::Hash::operator()(const Key& key) const {
    std::size_t hash = std::hash<const Font*>()(key.font);
    for (const std::uint32_t part : {key.glyph, key.size, key.rim, key.shift * 2 + (key.bold ? 1u : 0u)})
        hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
    return hash ^ hash >> 32;
}

const LetterPages::Letter& LetterPages::find(const Font& font, std::uint32_t glyph, const LetterLook& look) {
    // Sizes become whole 64ths of a pixel, so 12.5 is stored as 800 and nearly equal looks share
    // one entry.
    const auto fixed = [](float pixels) { return static_cast<std::uint32_t>(std::lround(pixels * 64)); };
    const Key key{&font, glyph, fixed(look.size), fixed(look.rim), fixed(look.shift), look.bold};
    if (const auto known = letters_.find(key); known != letters_.end()) return known->second;
    const LetterBitmap bitmap = font.draw(glyph, look);
    // Must come before letters_[key], since packing may empty the map. That also ends references
    // returned by earlier calls.
    const ImageRegion image = pack(bitmap);
    return letters_[key] = {image, {static_cast<float>(bitmap.left), static_cast<float>(bitmap.top)}};
}

// A place on the last page. Letters of about one height share a shelf.
Point LetterPages::place(int width, int height) {
    const auto take = [&](Shelf& shelf) {
        const Point at{static_cast<float>(shelf.used), static_cast<float>(shelf.top)};
        shelf.used += width + gap;
        return at;
    };
    // A shelf may be a little too high, but not much: a letter of height 20 accepts shelves from
    // 20 to 27.
    for (Shelf& shelf : shelves_)
        if (height <= shelf.height && shelf.height <= height * 5 / 4 + 2 && shelf.used + width <= side)
            return take(shelf);
    const int top = shelves_.empty() ? gap : shelves_.back().top + shelves_.back().height + gap;
    // Rounds up to a multiple of 4, so height 21 opens a shelf of 24, unless the page has less
    // left.
    const int room = std::min(side - top, (height + 3) / 4 * 4);
    if (pages_.empty() || room < height) {
        if (pages_.size() == mostPages) {
            pages_.clear();
            letters_.clear();
            ++generation_;
        }
        pages_.push_back(std::make_shared<Image>(side, side, Image::Format::Alpha));
        shelves_.clear();
        // Recurses once: pack() admits only sizes below side / 2, which fit on an empty page.
        return place(width, height);
    }
    return take(shelves_.emplace_back(Shelf{top, room, gap}));
}

ImageRegion LetterPages::pack(const LetterBitmap& bitmap) {
    // Blank and very large letters get an empty region, which find() remembers as well.
    if (bitmap.alpha.empty() || bitmap.width >= side / 2 || bitmap.height >= side / 2) return {};
    const Point at = place(bitmap.width, bitmap.height);
    const Rect area{at.x, at.y, static_cast<float>(bitmap.width), static_cast<float>(bitmap.height)};
    Image& page = *pages_.back();
    for (int y = 0; y < bitmap.height; ++y)
        std::copy_n(bitmap.alpha.begin() + y * bitmap.width, bitmap.width,
                    page.writablePixels().begin() + (static_cast<int>(at.y) + y) * side + static_cast<int>(at.x));
    page.changed(area);
    return {pages_.back(), area};
}

}  // namespace rt
