/*
 * Renders a glyph once for each combination of font, size, rim, shift and weight, and packs the
 * bitmaps in rows on shared pages. Space is not reclaimed glyph by glyph: clear() drops everything
 * and raises the generation, which holders of a found glyph must compare before using it again.
 * find() itself never discards, so glyphs found in a row stay valid together.
 */
#include "runtime/text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace rt {
namespace {
constexpr int pageSize = 508;                           // with borders, four of these fill a page of the texture atlas
constexpr std::size_t maxPages = 32, maxGlyphs = 2500;  // more than any screen needs
constexpr int margin = 1;                               // transparent, for smooth edges of scaled and rotated glyphs
}  // namespace

std::size_t GlyphAtlas::Hash::operator()(const Key& key) const {
    std::size_t hash = std::hash<const Font*>()(key.font);
    for (const std::uint32_t part : {key.glyph, key.size, key.rim, key.shift * 2 + (key.bold ? 1u : 0u)})
        hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
    // Multiplication carries differences only to higher bits, so these are folded back into the
    // lower ones.
    return hash ^ hash >> 32;
}

const GlyphAtlas::Glyph& GlyphAtlas::find(const Font& font, std::uint32_t glyph, const GlyphStyle& look) {
    const auto fixed = [](float pixels) { return std::uint32_t(std::lround(pixels * 64)); };
    // Steps of 1/64 pixel absorb rounding noise: sizes 12 and 12.001 both become 768.
    const Key key{&font, glyph, fixed(look.size), fixed(look.rim), fixed(look.shift), look.bold};
    if (const auto known = glyphs_.find(key); known != glyphs_.end()) return known->second;
    const GlyphBitmap bitmap = font.draw(glyph, look);
    // The row height follows from the size, not the glyph, so that letters of one style share a
    // row. Size 24 without a rim gives 27 + 3 = 30, which rowFor() rounds up to 32.
    const ImageRegion image = pack(bitmap, int(look.size * 1.15f + look.rim * 2) + 3);
    return glyphs_[key] = {image, {float(bitmap.left - margin), float(bitmap.top - margin)}};
}

void GlyphAtlas::limitSize() {
    if (pages_.size() > maxPages || glyphs_.size() > maxGlyphs) clear();
}

bool GlyphAtlas::trim() {
    // The first call after a cleanup notes how many pages were filled again. If that was 2, a
    // third is tolerated and a fourth causes the next cleanup, so a screen that needs many pages
    // doesn't lose them repeatedly.
    if (std::exchange(wasCleared_, false)) neededPages_ = pages_.size();
    if (pages_.size() <= neededPages_ + 1) return false;
    clear();
    wasCleared_ = true;
    return true;
}

void GlyphAtlas::clear() {
    pages_.clear();
    glyphs_.clear();
    rows_.clear();
    ++generation_;
}

GlyphAtlas::Row& GlyphAtlas::rowFor(int width, int height) {
    height = (height + 3) / 4 * 4;
    const auto known = rows_.find(height);
    if (known != rows_.end() && known->second.used + width <= pageSize) return known->second;
    // New rows start only on the last page, but open rows on earlier pages are still filled.
    if (pages_.empty() || usedHeight_ + height > pageSize) {
        pages_.push_back(std::make_shared<Image>(pageSize, pageSize, Image::Format::Alpha));
        usedHeight_ = 0;
    }
    return rows_[height] = {pages_.back(), std::exchange(usedHeight_, usedHeight_ + height), 0};
}

ImageRegion GlyphAtlas::pack(const GlyphBitmap& bitmap, int rowHeight) {
    if (bitmap.alpha.empty()) return {};
    const int width = bitmap.width + 2 * margin, height = bitmap.height + 2 * margin;
    rowHeight = std::max(rowHeight, height);
    // A glyph that is too large for a page gets an image of its own.
    Row own{nullptr, 0, 0};
    // The 4 spare pixels leave room for the rounding in rowFor().
    const bool fits = width <= pageSize && rowHeight + 4 <= pageSize;
    if (!fits) own.page = std::make_shared<Image>(width, height, Image::Format::Alpha);
    Row& row = fits ? rowFor(width, rowHeight) : own;

    Image& page = *row.page;
    const auto pixels = page.writablePixels();
    for (int y = 0; y < bitmap.height; ++y)
        std::copy_n(bitmap.alpha.begin() + y * bitmap.width, bitmap.width,
                    pixels.begin() + (row.top + margin + y) * page.pixelWidth() + row.used + margin);
    // The area includes the margin, which is why find() subtracts it from the offset.
    const Rect area{float(row.used), float(row.top), float(width), float(height)};
    page.markDirty(area);
    row.used += width;
    return {row.page, area};
}

}  // namespace rt
