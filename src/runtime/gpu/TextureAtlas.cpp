/*
 * Keeps the pixels of images in textures and tells where they are. place() looks up the entry of
 * an image and, depending on version and mip level, returns it as it is, updates the changed
 * pixels or uploads everything to a new place. packer_ chooses the positions and pages_ holds the
 * texture for each of its page numbers, so both have to grow and be cleared together. beginFrame()
 * comes before the place() calls of a frame: it forgets destroyed images and frees memory over the
 * budget.
 */
#include "runtime/gpu/TextureAtlas.h"

#include "runtime/base/Log.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace rt::gpu {
namespace {

// The memory budget of all textures, as a multiple of the screen's pixels.
constexpr std::int64_t maxScreens = 3;

// Pixels that can be decoded within a frame.
constexpr std::int64_t maxDecodedPixels = 250'000;

// Places are aligned to whole pixels of the smallest mip level.
constexpr int grid = 1 << (TextureAtlas::allLevels - 1);

// Including the borders of the images. Neighbours share a border.
constexpr int packedSide = TextureAtlas::pageSize + grid, textureSide = packedSide + grid;

int aligned(int size) {
    return (size + grid - 1) / grid * grid;
}

std::int64_t area(const ShelfPacker::Spot& spot) {
    return std::int64_t(spot.width) * spot.height;
}

// Rgba pixels to upload, in rows of `rowPixels`. They belong to an image or to `own`.
struct Pixels {
    int width, height, rowPixels;
    std::span<const std::uint8_t> rgba;
    // `rgba` may point here. That survives a move, which keeps the vector's memory, but not a
    // copy.
    std::vector<std::uint8_t> own = {};
};

Pixels part(const Image& image, const PixelRect& area) {
    const int row = image.pixelWidth();
    const auto pixels =
        image.pixels().subspan((std::size_t(area.y) * row + area.x) * (image.format() == Image::Format::Alpha ? 1 : 4));
    // Makes no copy: the result is valid as long as the image keeps its pixels.
    if (image.format() == Image::Format::Rgba) return {area.width, area.height, row, pixels};
    Pixels out{area.width, area.height, area.width, {}};
    out.own.resize(std::size_t(area.width) * area.height * 4);
    std::uint8_t* to = out.own.data();
    for (int y = 0; y < area.height; ++y)
        for (const std::uint8_t alpha : pixels.subspan(std::size_t(y) * row, area.width)) {
            // Gives white premultiplied with alpha, where all four channels have the same value.
            std::memset(to, alpha, 4);
            to += 4;
        }
    out.rgba = out.own;
    return out;
}

// The average of four pixels, computed for two channels at a time.
std::uint32_t average(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    // Each channel has 16 bits of room. A sum is at most 4 * 255 + 2 = 1022, so nothing carries
    // into the neighbour. `half` rounds: 10, 11, 12 and 12 give 47 / 4 = 11. The final masks
    // remove bits that the shift brings down from the channel above.
    constexpr std::uint32_t everyOther = 0x00FF00FF, half = 0x00020002;
    const std::uint32_t even = (a & everyOther) + (b & everyOther) + (c & everyOther) + (d & everyOther) + half;
    const std::uint32_t odd =
        (a >> 8 & everyOther) + (b >> 8 & everyOther) + (c >> 8 & everyOther) + (d >> 8 & everyOther) + half;
    return (even >> 2 & everyOther) | (odd >> 2 & everyOther) << 8;
}

Pixels halved(const Pixels& from) {
    // Odd sizes round up, and the last row or column is averaged with itself: 5 pixels give 3, the
    // last made of the fifth alone.
    Pixels out{(from.width + 1) / 2, (from.height + 1) / 2, (from.width + 1) / 2, {}};
    out.own.resize(std::size_t(out.width) * out.height * 4);
    const auto load = [](const std::uint8_t* at) {
        std::uint32_t pixel;
        std::memcpy(&pixel, at, 4);
        return pixel;
    };
    std::uint8_t* to = out.own.data();
    for (int y = 0; y < out.height; ++y) {
        const std::uint8_t* upper = &from.rgba[std::size_t(2 * y) * from.rowPixels * 4];
        const std::uint8_t* lower = 2 * y + 1 < from.height ? upper + from.rowPixels * 4 : upper;
        for (int x = 0; x < out.width; ++x, to += 4) {
            const int left = x * 8, right = 2 * x + 1 < from.width ? left + 4 : left;
            const std::uint32_t mean =
                average(load(upper + left), load(upper + right), load(lower + left), load(lower + right));
            std::memcpy(to, &mean, 4);
        }
    }
    out.rgba = out.own;
    return out;
}

}  // namespace

TextureAtlas::TextureAtlas(Device& device, std::function<void()> beforeMove)
    : device_(device), beforeMove_(std::move(beforeMove)), packer_(packedSide) {}

const TextureAtlas::Place& TextureAtlas::place(const ImagePtr& image, int level) {
    if (!image->hasPixels()) return placeDrawn(image);
    // A shortcut for the same image several times in a row. beginFrame() resets lastId_, so the
    // first use in a frame takes the long way and updates lastFrame.
    if (image->id() != lastId_ || lastEntry_->version != image->version() || !holds(*lastEntry_, level)) {
        static const Place nowhere;
        if (mayWait_ && postpones(image, level)) return nowhere;
        Entry& entry = entries_[image->id()];
        const bool placed = std::exchange(entry.lastFrame, frame_) == frame_;
        if (!placed) entry.place.dirty = {};
        if (entry.version == 0) {
            entry.image = image;
            // Version 0 marks a new entry. Images drawn small start at half size. At level 0 or 1,
            // a texture of their own gets one mip level, from 2 on all of them.
            insert(*image, entry, std::min(level, 1), level < 2 ? 1 : allLevels);
        } else if (!holds(entry, level)) {
            // Instances already in this frame's list point to the old place, so they are drawn
            // before it is given away.
            if (placed) beforeMove_();
            release(entry);
            insert(*image, entry, 0, allLevels);
        } else if (entry.version != image->version()) {
            update(*image, entry);
        }
        entry.version = image->version();
        lastId_ = image->id();
        lastEntry_ = &entry;
    }
    return lastEntry_->place;
}

bool TextureAtlas::postpones(const ImagePtr& image, int level) {
    const auto known = entries_.find(image->id());
    if ((known != entries_.end() && holds(known->second, level)) || !image->isEncoded()) return false;
    const std::int64_t pixels = std::int64_t(image->pixelWidth()) * image->pixelHeight();
    // Images of 400 x 400 and 300 x 300 pixels just fill the 250,000; after that, even one of 10 x
    // 10 has to wait. Once one is missing, the frame won't be completed anyway, so further ones
    // join the list and are decoded together.
    if (missing_.empty() && decodedPixels_ + pixels <= maxDecodedPixels) {
        decodedPixels_ += pixels;
        return false;
    }
    if (std::ranges::find(missing_, image) == missing_.end()) missing_.push_back(image);
    return true;
}

// The place of an image drawn by the GPU. It has no texture between the loss of the GPU and the next redraw.
const TextureAtlas::Place& TextureAtlas::placeDrawn(const ImagePtr& image) {
    Entry& entry = entries_[image->id()];
    if (entry.lastFrame != frame_) entry.place.dirty = {};
    // Saved before `place` is replaced. For an unchanged version it is what this frame has
    // reported so far, empty at the first use.
    const Rect dirty = entry.version == image->version() ? entry.place.dirty : image->dirtyArea();
    entry.image = image;
    entry.version = image->version();
    entry.lastFrame = frame_;
    entry.own = image->texture();
    entry.place = {entry.own.get()};
    entry.place.dirty = dirty;
    image->clearDirtyArea();
    return entry.place;
}

// `levels`: mip levels if the image gets a texture of its own.
void TextureAtlas::insert(const Image& image, Entry& entry, int firstLevel, int levels) {
    // Half sizes round up: 101 becomes 51 before the alignment. The formula fits the first levels
    // 0 and 1, which are the ones place() passes.
    const int width = aligned((image.pixelWidth() + firstLevel) >> firstLevel);
    const int height = aligned((image.pixelHeight() + firstLevel) >> firstLevel);
    entry.place = {};
    entry.own.reset();
    const bool large = width > pageSize || height > pageSize;
    // A large image takes a whole page, so that nothing else lands on its texture, which is cut to
    // its size. Small ones reserve one border, on the left and above, because the next image
    // brings the other.
    const auto spot = large ? allocate(packedSide, packedSide, {width + 2 * grid, height + 2 * grid, levels})
                            : allocate(width + grid, height + grid, {textureSide, textureSide, allLevels});
    if (!spot) return;
    setPlace(entry, *spot, firstLevel);
    // Has to precede the upload, because the cleared strips overlap the last grid cells of the
    // image.
    clearBorder(entry, width, height);
    upload(image, entry, {0, 0, image.pixelWidth(), image.pixelHeight()});
}

// Allocates space on a page with a texture of this size. Empty if the GPU is out of memory.
std::optional<ShelfPacker::Spot> TextureAtlas::allocate(int width, int height, const Size& size) {
    // Tries pages with a texture of this size, then page numbers without a texture, then a new
    // page. The last attempt has to succeed, so neither side may exceed packedSide.
    const auto fits = [&](int page) { return pages_[std::size_t(page)].size() == size; };
    if (const auto spot = packer_.allocate(width, height, fits)) return spot;
    const auto hasNoTexture = [&](int page) { return !pages_[std::size_t(page)].texture; };
    auto spot = packer_.allocate(width, height, hasNoTexture);
    if (!spot) {
        packer_.addPages(1);
        pages_.emplace_back();
        spot = packer_.allocate(width, height, hasNoTexture);
    }
    try {
        pages_[std::size_t(spot->page)].texture = device_.makeTexture(
            {.width = size.width, .height = size.height, .format = PixelFormat::Screen, .levels = size.levels});
        return spot;
    } catch (const std::exception& error) {
        logError("can't create a texture of {} x {} pixels: {}", size.width, size.height, error.what());
        packer_.release(*spot);
        return {};
    }
}

void TextureAtlas::update(const Image& image, Entry& entry) {
    if (!entry.place.texture) return;
    const Rect& changed = image.dirtyArea();
    // Grows the area to whole grid cells, so that pixels of the smaller levels are averaged from
    // complete blocks. With a grid of 8, a change from 13 to 21 uploads 8 to 24, unless the image
    // ends before.
    const int x = int(changed.x) / grid * grid, y = int(changed.y) / grid * grid;
    const int right = std::min(aligned(int(std::ceil(changed.right()))), image.pixelWidth());
    const int bottom = std::min(aligned(int(std::ceil(changed.bottom()))), image.pixelHeight());
    if (right > x && bottom > y) upload(image, entry, {x, y, right - x, bottom - y});
}

void TextureAtlas::upload(const Image& image, Entry& entry, PixelRect area) {
    Texture& texture = textureOf(entry);
    // Glyphs are rendered at their display size and need no smaller levels.
    const int levels =
        image.format() == Image::Format::Alpha ? 1 : std::min(entry.place.firstLevel + texture.shape.levels, allLevels);
    Pixels pixels = part(image, area);
    for (int level = 0; level < levels; ++level) {
        if (level > 0) pixels = halved(pixels);
        // Levels larger than the stored size are computed just to be halved. With firstLevel 1,
        // level 2 of the image is level 1 of the texture; a place at 24 and an area at 16 then
        // give x = 12 + 4 = 16.
        const int at = level - entry.place.firstLevel;
        if (at < 0) continue;
        const int x = (entry.place.x >> at) + (area.x >> level), y = (entry.place.y >> at) + (area.y >> level);
        device_.fill(texture, {0, at, {x, y, pixels.width, pixels.height}}, pixels.rgba, pixels.rowPixels);
    }
    entry.place.dirty = entry.place.dirty.united({float(area.x), float(area.y), float(area.width), float(area.height)});
    image.clearDirtyArea();
    // Comes after the last upload, because `pixels` may point into the image.
    image.releasePixels();
}

void TextureAtlas::beginFrame(bool mayWait) {
    ++frame_;
    mayWait_ = mayWait;
    decodedPixels_ = 0;
    missing_.clear();
    lastId_ = 0;
    std::erase_if(entries_, [this](const auto& entry) {
        const bool destroyed = entry.second.image.expired();
        if (destroyed) release(entry.second);
        return destroyed;
    });
    enforceBudget(false);
}

bool TextureAtlas::trim() {
    const std::int64_t before = pixels();
    enforceBudget(true);
    return pixels() != before;
}

std::int64_t TextureAtlas::pixels() const {
    std::int64_t all = 0;
    for (const Page& page : pages_) all += page.pixels();
    return all;
}

void TextureAtlas::clear() {
    entries_.clear();
    pages_.clear();
    // The packer's page numbers are indexes of pages_, so both start again from nothing.
    packer_ = ShelfPacker(packedSide);
    lastId_ = 0;
}

void TextureAtlas::release(const Entry& entry) {
    if (!isOnPage(entry)) return;
    packer_.release(entry.spot);
}

Texture& TextureAtlas::textureOf(const Entry& entry) {
    return *pages_[std::size_t(entry.spot.page)].texture;
}

void TextureAtlas::setPlace(Entry& entry, const ShelfPacker::Spot& spot, int firstLevel) {
    entry.spot = spot;
    entry.place = {pages_[std::size_t(spot.page)].texture.get(), spot.x + grid, spot.y + grid, firstLevel, true};
}

// Clears the border around an image, and the padding up to the next aligned pixel.
void TextureAtlas::clearBorder(const Entry& entry, int width, int height) {
    const std::vector<std::uint8_t> clear(std::size_t(std::max(width, height) + 2 * grid) * 2 * grid * 4);
    for (int level = 0; level < textureOf(entry).shape.levels; ++level) {
        // The border halves with each level. The right and lower strips are two steps wide: one
        // inside the aligned size, where padding may be, and one outside.
        const int step = grid >> level, w = width >> level, h = height >> level;
        const int x = (entry.place.x >> level) - step, y = (entry.place.y >> level) - step;
        for (const PixelRect& side : {PixelRect{x, y, w + 2 * step, step}, PixelRect{x, y + h, w + 2 * step, 2 * step},
                                      PixelRect{x, y, step, h + step}, PixelRect{x + w, y, 2 * step, h + step}})
            device_.fill(textureOf(entry), {0, level, side}, clear);
    }
}

// Whether the last frame on the screen contains the image. `frame_` also counts offscreen pictures, so it may be one
// higher.
bool TextureAtlas::isVisible(const Entry& entry) const {
    // In beginFrame() the new frame is already counted, which makes a difference of 1, or 2 with
    // an offscreen picture in between.
    return frame_ - entry.lastFrame <= 2;
}

// Over the memory budget: frees textures without visible images, least recently used first. If that isn't enough and
// the client is idle, merges the emptiest pages.
void TextureAtlas::enforceBudget(bool isIdle) {
    std::int64_t over = pixels() - maxScreens * device_.screenWidth() * device_.screenHeight();
    if (over <= 0) return;

    struct Use {
        std::int64_t visible = 0;
        std::uint64_t lastFrame = 0;
    };
    std::vector<Use> uses(pages_.size());
    for (const auto& [id, entry] : entries_) {
        if (!isOnPage(entry)) continue;
        Use& use = uses[std::size_t(entry.spot.page)];
        use.lastFrame = std::max(use.lastFrame, entry.lastFrame);
        if (isVisible(entry)) use.visible += area(entry.spot);
    }
    const auto useOf = [&](int page) {
        return std::pair(uses[std::size_t(page)].visible, uses[std::size_t(page)].lastFrame);
    };
    std::vector<int> pages;
    for (int page = 0; page < int(pages_.size()); ++page)
        if (pages_[std::size_t(page)].texture) pages.push_back(page);
    // Sorts by visible area, then by last use, so that the unused pages come first and the loop
    // below can stop at the first one in use.
    std::ranges::sort(pages, {}, useOf);

    const std::uint64_t recentFrames = isIdle ? 0 : 30;  // keeps the images of animated clips
    const auto isUnused = [&](int page) {
        return useOf(page).first == 0 && frame_ - useOf(page).second > recentFrames;
    };
    auto left = pages.begin();
    for (; left != pages.end() && isUnused(*left) && over > 0; ++left) over -= pages_[std::size_t(*left)].pixels();
    evict({pages.begin(), left});
    pages.erase(pages.begin(), left);
    // Tries all remaining pages together, then leaves out the one with the most visible content
    // until the rest fits on one. A single page has nothing to gain.
    for (; isIdle && over > 0 && pages.size() > 1; pages.pop_back())
        if (merge(pages)) return;
}

// Removes all images on these pages, and their textures.
void TextureAtlas::evict(std::span<const int> pages) {
    // Forgotten images are uploaded again at their next use. The page numbers remain, for
    // allocate() to reuse.
    std::erase_if(entries_, [&](const auto& known) {
        const bool evicted = isOnPages(pages, known.second);
        if (evicted) release(known.second);
        return evicted;
    });
    for (const int page : pages) pages_[std::size_t(page)].texture.reset();
}

// Moves all visible images of these pages to one page. Returns false if they don't fit.
bool TextureAtlas::merge(std::span<const int> pages) {
    std::vector<Entry*> visible;
    for (auto& [id, entry] : entries_)
        if (isVisible(entry) && isOnPages(pages, entry)) visible.push_back(&entry);
    std::ranges::sort(visible, std::greater{}, [](const Entry* entry) { return std::pair(entry->spot.height, entry); });
    // Tries it on an empty page first, so that nothing has changed if it fails. The real moves use
    // the same order on an equally empty page and thus succeed, which move() relies on.
    ShelfPacker trial(packedSide);
    trial.addPages(1);
    for (const Entry* entry : visible)
        if (!trial.allocate(entry->spot.width, entry->spot.height)) return false;

    // Asking for the full side guarantees an empty page with a texture. The space is returned at
    // once, but the texture stays.
    const auto emptyPage = allocate(packedSide, packedSide, {textureSide, textureSide, allLevels});
    if (!emptyPage) return false;
    packer_.release(*emptyPage);
    for (Entry* entry : visible) move(*entry, emptyPage->page);
    // Follows the moves, so that the moved images no longer belong to these pages and survive.
    evict(pages);
    return true;
}

void TextureAtlas::move(Entry& entry, int page) {
    // Copied, because setPlace() overwrites the spot. The old texture keeps the pixels until
    // evict() frees it.
    const ShelfPacker::Spot old = entry.spot;
    const auto on = [page](int other) { return other == page; };
    release(entry);
    setPlace(entry, *packer_.allocate(old.width, old.height, on), entry.place.firstLevel);
    for (int level = 0; level < allLevels; ++level) {
        // Includes the border on all sides.
        const int width = (old.width + grid) >> level, height = (old.height + grid) >> level;
        device_.copy(*pages_[std::size_t(old.page)].texture,
                     {0, level, {old.x >> level, old.y >> level, width, height}}, textureOf(entry),
                     {0, level, {entry.spot.x >> level, entry.spot.y >> level, width, height}});
    }
}

}  // namespace rt::gpu
