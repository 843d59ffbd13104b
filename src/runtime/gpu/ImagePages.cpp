/*
 * Keeps images in GPU textures and tells where they stand. A frame starts with beginFrame, which
 * drops images that are gone, trims the total and may empty one page; after that, place admits,
 * enlarges, updates or leaves out the image it is asked for. Smaller images take a spot from the
 * packer, whose page number is also the index into pages_, so the two must grow and be reset
 * together. Coordinates in a Place refer to the texture's first level and are halved for each
 * further one.
 */
#include "runtime/gpu/ImagePages.h"

#include "runtime/base/Log.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace rt::gpu {
namespace {

// So much stays for the next time, in pixels of the screen, together with what is shown.
constexpr std::int64_t Most = 5;

// So many packed pixels take no longer than a frame may.
constexpr std::int64_t UnpackedAtOnce = 250'000;

// Places begin and end on whole pixels of the smallest level.
constexpr int Step = 1 << (ImagePages::Levels - 1);

// With the frames of their images, each of which the neighbours to the right and below share.
constexpr int PackedSide = ImagePages::PageSize + Step, TextureSide = PackedSide + Step;

int stepped(int size) {
    return (size + Step - 1) / Step * Step;
}

// Pixels for the GPU: Rgba, in rows of `rowPixels`, of an image itself or our own.
struct Pixels {
    int width, height, rowPixels;
    std::span<const std::uint8_t> rgba;
    std::vector<std::uint8_t> own = {};
};

Pixels part(const Image& image, const PixelRect& area) {
    const int row = image.pixelWidth();
    const auto pixels =
        image.pixels().subspan((std::size_t(area.y) * row + area.x) * (image.format() == Image::Format::Alpha ? 1 : 4));
    if (image.format() == Image::Format::Rgba) return {area.width, area.height, row, pixels};
    Pixels out{area.width, area.height, area.width, {}};
    out.own.resize(std::size_t(area.width) * area.height * 4);
    std::uint8_t* to = out.own.data();
    for (int y = 0; y < area.height; ++y)
        for (const std::uint8_t alpha : pixels.subspan(std::size_t(y) * row, area.width)) {
            std::memset(to, alpha, 4);
            to += 4;
        }
    // The span points to the vector's heap memory, so it stays valid when Pixels is moved, but a
    // copy would still point into the original.
    out.rgba = out.own;
    return out;
}

// Of four pixels, two channels at a time.
std::uint32_t middle(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    constexpr std::uint32_t Even = 0x00FF00FF, Half = 0x00020002;
    // Each channel has 16 bits to itself here, so 4 * 255 + 2 = 1022 can't spill into the next
    // one. Half rounds to nearest: 0, 0, 0 and 255 give 257 >> 2 = 64.
    const std::uint32_t even = (a & Even) + (b & Even) + (c & Even) + (d & Even) + Half;
    const std::uint32_t odd = (a >> 8 & Even) + (b >> 8 & Even) + (c >> 8 & Even) + (d >> 8 & Even) + Half;
    return (even >> 2 & Even) | (odd >> 2 & Even) << 8;
}

Pixels halved(const Pixels& from) {
    // Odd sizes round up, and the last column or row then stands in for its missing neighbour: of
    // 5 columns, the third result averages column 4 with itself.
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
                middle(load(upper + left), load(upper + right), load(lower + left), load(lower + right));
            std::memcpy(to, &mean, 4);
        }
    }
    out.rgba = out.own;
    return out;
}

}  // namespace

ImagePages::ImagePages(Device& device, std::function<void()> beforeMove)
    : device_(device), beforeMove_(std::move(beforeMove)), packer_(PackedSide) {}

const ImagePages::Place& ImagePages::place(const ImagePtr& image, int level) {
    if (!image->hasPixels()) return placeDrawn(image);
    // Repeated pictures of one image skip the map. beginFrame resets last_, so an image that is
    // placed takes the full path at least once a frame, where its lastFrame is noted.
    if (image->id() != last_ || lastEntry_->version != image->version() || lastEntry_->place.finest > level) {
        static const Place nowhere;
        if (patient_ && leavesOut(image, level)) return nowhere;
        Entry& entry = entries_[image->id()];
        // The exchange also tells whether this image was already placed in the current frame; if
        // not, what was fresh belongs to an earlier one.
        const bool placed = std::exchange(entry.lastFrame, frame_) == frame_;
        if (!placed) entry.place.fresh = {};
        // Version 0 marks an entry that the lookup has just created. Nothing coarser than level 1
        // is kept as the first level, so a request for 2 also admits 1.
        if (entry.version == 0) {
            entry.image = image;
            admit(*image, entry, std::min(level, 1));
        } else if (entry.place.finest > level) {
            // Places given out earlier in this frame are about to become void. The old spot is
            // returned before admit overwrites it.
            if (placed) beforeMove_();
            giveBack(entry);
            admit(*image, entry, 0);
        } else if (entry.version != image->version()) {
            update(*image, entry);
        }
        entry.version = image->version();
        last_ = image->id();
        lastEntry_ = &entry;
    }
    return lastEntry_->place;
}

bool ImagePages::leavesOut(const ImagePtr& image, int level) {
    const auto known = entries_.find(image->id());
    if ((known != entries_.end() && known->second.place.finest <= level) || !image->isPacked()) return false;
    const std::int64_t pixels = std::int64_t(image->pixelWidth()) * image->pixelHeight();
    // Once one image is left out, later packed ones are too, however small: after 200,000 and
    // 40,000 pixels, one of 20,000 exceeds the limit, and then one of 1,000 waits as well.
    if (missing_.empty() && unpacked_ + pixels <= UnpackedAtOnce) {
        unpacked_ += pixels;
        return false;
    }
    if (std::ranges::find(missing_, image) == missing_.end()) missing_.push_back(image);
    return true;
}

// The place of an image that is drawn. It has a texture already, but for the time after the GPU was lost.
const ImagePages::Place& ImagePages::placeDrawn(const ImagePtr& image) {
    Entry& entry = entries_[image->id()];
    if (entry.lastFrame != frame_) entry.place.fresh = {};
    const Rect fresh = entry.version == image->version() ? entry.place.fresh : image->changedArea();
    entry.image = image;
    entry.version = image->version();
    entry.lastFrame = frame_;
    entry.own = image->drawn();
    entry.place = {entry.own.get()};
    entry.place.fresh = fresh;
    entry.pixels = 0;
    image->takeChanges();
    return entry.place;
}

void ImagePages::admit(const Image& image, Entry& entry, int finest) {
    // Rounds up at the halved size: 2001 pixels at finest 1 give 1001, then 1004, which fits on a
    // page, while the full size needs a texture of its own.
    const int width = stepped((image.pixelWidth() + finest) >> finest);
    const int height = stepped((image.pixelHeight() + finest) >> finest);
    entry.place = {};
    entry.own.reset();
    // The caller has already given back the old pixels; if no texture can be made, the 0 keeps a
    // later giveBack from subtracting them again.
    entry.pixels = 0;
    makeRoom(std::int64_t(width) * height);
    if (width > PageSize || height > PageSize) {
        try {
            entry.own = device_.makeTexture({.width = width + 2 * Step,
                                             .height = height + 2 * Step,
                                             .format = PixelFormat::Screen,
                                             .levels = Levels});
        } catch (const std::exception& fault) {
            logError("an image of {} x {} pixels can't be shown: {}", width, height, fault.what());
            return;
        }
        entry.place = {entry.own.get(), Step, Step, finest, true};
    } else {
        // One Step is added to each length, not two, as the next spot's frame closes this one; at
        // the far edges the texture's extra Step does.
        auto spot = packer_.take(width + Step, height + Step);
        if (!spot) {
            packer_.addPages(1);
            pages_.emplace_back();
            spot = packer_.take(width + Step, height + Step);
        }
        stand(entry, *spot, finest);
    }
    // Must come before upload, because the cleared strips also cover the last Step of the image's
    // own area.
    frame(entry, width, height);
    entry.pixels = std::int64_t(width) * height;
    held_ += entry.pixels;
    upload(image, entry, {0, 0, image.pixelWidth(), image.pixelHeight()});
}

void ImagePages::update(const Image& image, Entry& entry) {
    if (!entry.place.texture) return;
    const Rect& changed = image.changedArea();
    // Widened to whole steps, so that the area starts on a whole pixel in all levels: a change
    // from 5 to 6.5 is copied from 4 to 8.
    const int x = int(changed.x) / Step * Step, y = int(changed.y) / Step * Step;
    const int right = std::min(stepped(int(std::ceil(changed.right()))), image.pixelWidth());
    const int bottom = std::min(stepped(int(std::ceil(changed.bottom()))), image.pixelHeight());
    if (right > x && bottom > y) upload(image, entry, {x, y, right - x, bottom - y});
}

void ImagePages::upload(const Image& image, Entry& entry, PixelRect area) {
    Texture& texture = textureOf(entry);
    // Letters are made for the size at which they are shown: nobody looks at smaller levels of theirs.
    const int levels = image.format() == Image::Format::Alpha ? 1 : Levels;
    Pixels pixels = part(image, area);
    for (int level = 0; level < levels; ++level) {
        if (level > 0) pixels = halved(pixels);
        // level counts from the image's full size, at from the texture's first level. With finest
        // 1, level 0 isn't copied but is still halved to make level 1.
        const int at = level - entry.place.finest;
        if (at < 0) continue;
        const int x = (entry.place.x >> at) + (area.x >> level), y = (entry.place.y >> at) + (area.y >> level);
        device_.fill(texture, {0, at, {x, y, pixels.width, pixels.height}}, pixels.rgba, pixels.rowPixels);
    }
    entry.place.fresh = entry.place.fresh.united({float(area.x), float(area.y), float(area.width), float(area.height)});
    image.takeChanges();
    image.rest();
}

void ImagePages::beginFrame(bool patient) {
    ++frame_;
    patient_ = patient;
    unpacked_ = 0;
    missing_.clear();
    last_ = 0;
    std::erase_if(entries_, [this](const auto& entry) {
        const bool gone = entry.second.image.expired();
        if (gone) giveBack(entry.second);
        return gone;
    });
    makeRoom(0);
    // An empty page keeps its slot, as spots refer to pages by index; stand makes a new texture
    // when it is used again.
    for (Page& page : pages_)
        if (page.used == 0) page.texture.reset();
    clearEmptiest();
}

void ImagePages::forgetAll() {
    entries_.clear();
    pages_.clear();
    packer_ = PagePacker(PackedSide);
    held_ = 0;
    last_ = 0;
}

void ImagePages::giveBack(const Entry& entry) {
    // Leaves the entry itself as it is, so callers drop it or fill it anew; a second call would
    // subtract its pixels twice.
    held_ -= entry.pixels;
    if (entry.own || !entry.place.texture) return;
    packer_.giveBack(entry.spot);
    pages_[std::size_t(entry.spot.page)].used -= entry.spot.width * entry.spot.height;
}

// For so many pixels more; what was shown longest ago goes first.
void ImagePages::makeRoom(std::int64_t pixels) {
    const std::int64_t room = Most * device_.screenWidth() * device_.screenHeight() - pixels;
    if (held_ <= room) return;
    std::vector<std::pair<std::uint64_t, std::uint64_t>> unseen;  // when, and which
    // In frame 10, images last shown in frame 8 or earlier may go. Those of the previous frame
    // stay even if the limit is exceeded. The keys are collected first, because extracting an
    // entry would invalidate the loop's iterator.
    for (const auto& [id, entry] : entries_)
        if (entry.pixels > 0 && entry.lastFrame + 1 < frame_) unseen.emplace_back(entry.lastFrame, id);
    std::ranges::sort(unseen);
    for (const auto& [frame, id] : unseen) {
        if (held_ <= room) break;
        const auto dropped = entries_.extract(id);
        giveBack(dropped.mapped());
    }
}

Texture& ImagePages::textureOf(const Entry& entry) {
    return entry.own ? *entry.own : *pages_[std::size_t(entry.spot.page)].texture;
}

void ImagePages::stand(Entry& entry, const PagePacker::Spot& spot, int finest) {
    Page& page = pages_[std::size_t(spot.page)];
    if (!page.texture)
        page.texture = device_.makeTexture(
            {.width = TextureSide, .height = TextureSide, .format = PixelFormat::Screen, .levels = Levels});
    // Counts the frame too, as giveBack subtracts the same product.
    page.used += spot.width * spot.height;
    entry.spot = spot;
    entry.place = {page.texture.get(), spot.x + Step, spot.y + Step, finest, true};
}

// Clears the frame around an image, and what lies between its last pixels and the next whole step.
void ImagePages::frame(const Entry& entry, int width, int height) {
    const std::vector<std::uint8_t> clear(std::size_t(std::max(width, height) + 2 * Step) * 2 * Step * 4);
    for (int level = 0; level < Levels; ++level) {
        const int step = Step >> level, w = width >> level, h = height >> level;
        const int x = (entry.place.x >> level) - step, y = (entry.place.y >> level) - step;
        for (const PixelRect& side : {PixelRect{x, y, w + 2 * step, step}, PixelRect{x, y + h, w + 2 * step, 2 * step},
                                      PixelRect{x, y, step, h + step}, PixelRect{x + w, y, 2 * step, h + step}})
            device_.fill(textureOf(entry), {0, level, side}, clear);
    }
}

// Where the others have room for what stands on the emptiest page, it moves there: one page a frame.
void ImagePages::clearEmptiest() {
    // After a failed attempt nothing is tried until the number of held pixels changes.
    if (held_ == triedAt_) return;
    std::int64_t used = 0, pages = 0;
    const Page* least = nullptr;
    for (const Page& page : pages_) {
        if (!page.texture) continue;
        ++pages;
        used += page.used;
        if (!least || page.used < least->used) least = &page;
    }
    // The pages in use must be at most half full on average: with two, that is 1028 * 1028 =
    // 1,056,784 pixels together.
    if (pages < 2 || used * 2 > pages * PackedSide * PackedSide) return;
    const int from = int(least - pages_.data());
    const auto mayUse = [&](int page) { return page != from && pages_[std::size_t(page)].texture; };
    std::vector<std::pair<Entry*, PagePacker::Spot>> moves;
    for (auto& [id, entry] : entries_) {
        if (entry.own || !entry.place.texture || entry.spot.page != from) continue;
        // First all spots are reserved, on pages that already have a texture; if one is lacking,
        // the reservations go back and nothing has moved.
        const auto spot = packer_.take(entry.spot.width, entry.spot.height, mayUse);
        if (!spot) {
            triedAt_ = held_;
            for (const auto& [moved, place] : moves) packer_.giveBack(place);
            return;
        }
        moves.emplace_back(&entry, *spot);
    }
    for (const auto& [entry, to] : moves) {
        const PagePacker::Spot old = entry->spot;
        const TexturePtr texture = pages_[std::size_t(from)].texture;
        stand(*entry, to, entry->place.finest);
        for (int level = 0; level < Levels; ++level) {
            // With its frame on all sides.
            const int w = (old.width + Step) >> level, h = (old.height + Step) >> level;
            device_.copy(*texture, {0, level, {old.x >> level, old.y >> level, w, h}},
                         *pages_[std::size_t(to.page)].texture, {0, level, {to.x >> level, to.y >> level, w, h}});
        }
        packer_.giveBack(old);
    }
    // Drops the texture and the count in one go, since the loop didn't subtract the moved spots
    // from used. held_ stays, as the images remain.
    pages_[std::size_t(from)] = {};
}

}  // namespace rt::gpu
