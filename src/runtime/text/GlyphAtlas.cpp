#include "runtime/text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace rt {
namespace {
constexpr int side = 508;                                // with its frame, four fill a page of the GPU
constexpr std::size_t maxPages = 32, maxLetters = 2500;  // more than any screen needs
constexpr int margin = 1;                                // clear, for soft edges when a letter is stretched or turned
}  // namespace

std::size_t GlyphAtlas::Hash::operator()(const Key& key) const {
    std::size_t hash = std::hash<const Font*>()(key.font);
    for (const std::uint32_t part : {key.glyph, key.size, key.rim, key.shift * 2 + (key.bold ? 1u : 0u)})
        hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
    return hash ^ hash >> 32;
}

const GlyphAtlas::Letter& GlyphAtlas::find(const Font& font, std::uint32_t glyph, const GlyphStyle& look) {
    const auto fixed = [](float pixels) { return std::uint32_t(std::lround(pixels * 64)); };
    const Key key{&font, glyph, fixed(look.size), fixed(look.rim), fixed(look.shift), look.bold};
    if (const auto known = letters_.find(key); known != letters_.end()) return known->second;
    const GlyphBitmap bitmap = font.draw(glyph, look);
    const ImageRegion image = pack(bitmap, int(look.size * 1.15f + look.rim * 2) + 3);
    return letters_[key] = {image, {float(bitmap.left - margin), float(bitmap.top - margin)}};
}

void GlyphAtlas::makeRoom() {
    if (pages_.size() > maxPages || letters_.size() > maxLetters) forgetAll();
}

bool GlyphAtlas::rest() {
    if (std::exchange(begunAnew_, false)) needed_ = pages_.size();
    if (pages_.size() <= needed_ + 1) return false;
    forgetAll();
    begunAnew_ = true;
    return true;
}

void GlyphAtlas::forgetAll() {
    pages_.clear();
    letters_.clear();
    rows_.clear();
    ++generation_;
}

GlyphAtlas::Row& GlyphAtlas::rowFor(int width, int height) {
    height = (height + 3) / 4 * 4;
    const auto known = rows_.find(height);
    if (known != rows_.end() && known->second.used + width <= side) return known->second;
    if (pages_.empty() || filled_ + height > side) {
        pages_.push_back(std::make_shared<Image>(side, side, Image::Format::Alpha));
        filled_ = 0;
    }
    return rows_[height] = {pages_.back(), std::exchange(filled_, filled_ + height), 0};
}

ImageRegion GlyphAtlas::pack(const GlyphBitmap& bitmap, int rowHeight) {
    if (bitmap.alpha.empty()) return {};
    const int width = bitmap.width + 2 * margin, height = bitmap.height + 2 * margin;
    rowHeight = std::max(rowHeight, height);
    // One that is too large for a page has its own.
    Row own{nullptr, 0, 0};
    const bool fits = width <= side && rowHeight + 4 <= side;
    if (!fits) own.page = std::make_shared<Image>(width, height, Image::Format::Alpha);
    Row& row = fits ? rowFor(width, rowHeight) : own;

    Image& page = *row.page;
    const auto pixels = page.writablePixels();
    for (int y = 0; y < bitmap.height; ++y)
        std::copy_n(bitmap.alpha.begin() + y * bitmap.width, bitmap.width,
                    pixels.begin() + (row.top + margin + y) * page.pixelWidth() + row.used + margin);
    const Rect area{float(row.used), float(row.top), float(width), float(height)};
    page.markDirty(area);
    row.used += width;
    return {row.page, area};
}

}  // namespace rt
