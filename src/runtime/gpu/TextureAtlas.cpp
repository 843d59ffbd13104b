#include "runtime/gpu/TextureAtlas.h"

#include "runtime/base/Log.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace rt::gpu {
namespace {

// Textures stay for the next time while all of them have no more pixels than so many screens.
constexpr std::int64_t maxScreens = 3;

// So many packed pixels take no longer than a frame may.
constexpr std::int64_t unpackedAtOnce = 250'000;

// Places begin and end on whole pixels of the smallest level.
constexpr int grid = 1 << (TextureAtlas::allLevels - 1);

// With the frames of their images, each of which the neighbours to the right and below share.
constexpr int packedSide = TextureAtlas::pageSize + grid, textureSide = packedSide + grid;

int stepped(int size) {
    return (size + grid - 1) / grid * grid;
}

std::int64_t area(const ShelfPacker::Spot& spot) {
    return std::int64_t(spot.width) * spot.height;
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
    out.rgba = out.own;
    return out;
}

// Of four pixels, two channels at a time.
std::uint32_t middle(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    constexpr std::uint32_t everyOther = 0x00FF00FF, half = 0x00020002;
    const std::uint32_t even = (a & everyOther) + (b & everyOther) + (c & everyOther) + (d & everyOther) + half;
    const std::uint32_t odd =
        (a >> 8 & everyOther) + (b >> 8 & everyOther) + (c >> 8 & everyOther) + (d >> 8 & everyOther) + half;
    return (even >> 2 & everyOther) | (odd >> 2 & everyOther) << 8;
}

Pixels halved(const Pixels& from) {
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

TextureAtlas::TextureAtlas(Device& device, std::function<void()> beforeMove)
    : device_(device), beforeMove_(std::move(beforeMove)), packer_(packedSide) {}

const TextureAtlas::Place& TextureAtlas::place(const ImagePtr& image, int level) {
    if (!image->hasPixels()) return placeDrawn(image);
    if (image->id() != last_ || lastEntry_->version != image->version() || !holds(*lastEntry_, level)) {
        static const Place nowhere;
        if (patient_ && leavesOut(image, level)) return nowhere;
        Entry& entry = entries_[image->id()];
        const bool placed = std::exchange(entry.lastFrame, frame_) == frame_;
        if (!placed) entry.place.fresh = {};
        if (entry.version == 0) {
            entry.image = image;
            admit(*image, entry, std::min(level, 1), level < 2 ? 1 : allLevels);
        } else if (!holds(entry, level)) {
            if (placed) beforeMove_();
            giveBack(entry);
            admit(*image, entry, 0, allLevels);
        } else if (entry.version != image->version()) {
            update(*image, entry);
        }
        entry.version = image->version();
        last_ = image->id();
        lastEntry_ = &entry;
    }
    return lastEntry_->place;
}

bool TextureAtlas::leavesOut(const ImagePtr& image, int level) {
    const auto known = entries_.find(image->id());
    if ((known != entries_.end() && holds(known->second, level)) || !image->isPacked()) return false;
    const std::int64_t pixels = std::int64_t(image->pixelWidth()) * image->pixelHeight();
    if (missing_.empty() && unpacked_ + pixels <= unpackedAtOnce) {
        unpacked_ += pixels;
        return false;
    }
    if (std::ranges::find(missing_, image) == missing_.end()) missing_.push_back(image);
    return true;
}

// The place of an image that is drawn. It has a texture already, but for the time after the GPU was lost.
const TextureAtlas::Place& TextureAtlas::placeDrawn(const ImagePtr& image) {
    Entry& entry = entries_[image->id()];
    if (entry.lastFrame != frame_) entry.place.fresh = {};
    const Rect fresh = entry.version == image->version() ? entry.place.fresh : image->dirtyArea();
    entry.image = image;
    entry.version = image->version();
    entry.lastFrame = frame_;
    entry.own = image->drawn();
    entry.place = {entry.own.get()};
    entry.place.fresh = fresh;
    image->takeChanges();
    return entry.place;
}

// `levels`: of a texture of its own.
void TextureAtlas::admit(const Image& image, Entry& entry, int finest, int levels) {
    const int width = stepped((image.pixelWidth() + finest) >> finest);
    const int height = stepped((image.pixelHeight() + finest) >> finest);
    entry.place = {};
    entry.own.reset();
    const bool large = width > pageSize || height > pageSize;
    const auto spot = large ? roomFor(packedSide, packedSide, {width + 2 * grid, height + 2 * grid, levels})
                            : roomFor(width + grid, height + grid, {textureSide, textureSide, allLevels});
    if (!spot) return;
    stand(entry, *spot, finest);
    frame(entry, width, height);
    upload(image, entry, {0, 0, image.pixelWidth(), image.pixelHeight()});
}

// On a page with a texture of this form; nothing where the GPU can't hold one more.
std::optional<ShelfPacker::Spot> TextureAtlas::roomFor(int width, int height, const Form& form) {
    const auto fits = [&](int page) { return pages_[std::size_t(page)].form() == form; };
    if (const auto spot = packer_.take(width, height, fits)) return spot;
    const auto bare = [&](int page) { return !pages_[std::size_t(page)].texture; };
    auto spot = packer_.take(width, height, bare);
    if (!spot) {
        packer_.addPages(1);
        pages_.emplace_back();
        spot = packer_.take(width, height, bare);
    }
    try {
        pages_[std::size_t(spot->page)].texture = device_.makeTexture(
            {.width = form.width, .height = form.height, .format = PixelFormat::Screen, .levels = form.levels});
        return spot;
    } catch (const std::exception& fault) {
        logError("no room on the GPU for images of {} x {} pixels: {}", form.width, form.height, fault.what());
        packer_.giveBack(*spot);
        return {};
    }
}

void TextureAtlas::update(const Image& image, Entry& entry) {
    if (!entry.place.texture) return;
    const Rect& changed = image.dirtyArea();
    const int x = int(changed.x) / grid * grid, y = int(changed.y) / grid * grid;
    const int right = std::min(stepped(int(std::ceil(changed.right()))), image.pixelWidth());
    const int bottom = std::min(stepped(int(std::ceil(changed.bottom()))), image.pixelHeight());
    if (right > x && bottom > y) upload(image, entry, {x, y, right - x, bottom - y});
}

void TextureAtlas::upload(const Image& image, Entry& entry, PixelRect area) {
    Texture& texture = textureOf(entry);
    // Letters are made for the size at which they are shown: nobody looks at smaller levels of theirs.
    const int levels =
        image.format() == Image::Format::Alpha ? 1 : std::min(entry.place.finest + texture.shape.levels, allLevels);
    Pixels pixels = part(image, area);
    for (int level = 0; level < levels; ++level) {
        if (level > 0) pixels = halved(pixels);
        const int at = level - entry.place.finest;
        if (at < 0) continue;
        const int x = (entry.place.x >> at) + (area.x >> level), y = (entry.place.y >> at) + (area.y >> level);
        device_.fill(texture, {0, at, {x, y, pixels.width, pixels.height}}, pixels.rgba, pixels.rowPixels);
    }
    entry.place.fresh = entry.place.fresh.united({float(area.x), float(area.y), float(area.width), float(area.height)});
    image.takeChanges();
    image.releasePixels();
}

void TextureAtlas::beginFrame(bool patient) {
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
    tidy(false);
}

bool TextureAtlas::rest() {
    const std::int64_t before = pixels();
    tidy(true);
    return pixels() != before;
}

std::int64_t TextureAtlas::pixels() const {
    std::int64_t all = 0;
    for (const Page& page : pages_) all += page.pixels();
    return all;
}

void TextureAtlas::forgetAll() {
    entries_.clear();
    pages_.clear();
    packer_ = ShelfPacker(packedSide);
    last_ = 0;
}

void TextureAtlas::giveBack(const Entry& entry) {
    if (!stands(entry)) return;
    packer_.giveBack(entry.spot);
}

Texture& TextureAtlas::textureOf(const Entry& entry) {
    return *pages_[std::size_t(entry.spot.page)].texture;
}

void TextureAtlas::stand(Entry& entry, const ShelfPacker::Spot& spot, int finest) {
    entry.spot = spot;
    entry.place = {pages_[std::size_t(spot.page)].texture.get(), spot.x + grid, spot.y + grid, finest, true};
}

// Clears the frame around an image, and what lies between its last pixels and the next whole step.
void TextureAtlas::frame(const Entry& entry, int width, int height) {
    const std::vector<std::uint8_t> clear(std::size_t(std::max(width, height) + 2 * grid) * 2 * grid * 4);
    for (int level = 0; level < textureOf(entry).shape.levels; ++level) {
        const int step = grid >> level, w = width >> level, h = height >> level;
        const int x = (entry.place.x >> level) - step, y = (entry.place.y >> level) - step;
        for (const PixelRect& side : {PixelRect{x, y, w + 2 * step, step}, PixelRect{x, y + h, w + 2 * step, 2 * step},
                                      PixelRect{x, y, step, h + step}, PixelRect{x + w, y, 2 * step, h + step}})
            device_.fill(textureOf(entry), {0, level, side}, clear);
    }
}

// The seen ones stood in the last frame, or in the one before it when a picture has been painted since.
bool TextureAtlas::isSeen(const Entry& entry) const {
    return frame_ - entry.lastFrame <= 2;
}

// Where the textures take too much, those go of which nothing is seen, the oldest first. If that isn't enough, what is
// seen of the emptiest pages moves together, once there is time for it.
void TextureAtlas::tidy(bool atRest) {
    std::int64_t over = pixels() - maxScreens * device_.screenWidth() * device_.screenHeight();
    if (over <= 0) return;

    struct Use {
        std::int64_t seen = 0;
        std::uint64_t lastFrame = 0;
    };
    std::vector<Use> uses(pages_.size());
    for (const auto& [id, entry] : entries_) {
        if (!stands(entry)) continue;
        Use& use = uses[std::size_t(entry.spot.page)];
        use.lastFrame = std::max(use.lastFrame, entry.lastFrame);
        if (isSeen(entry)) use.seen += area(entry.spot);
    }
    const auto useOf = [&](int page) {
        return std::pair(uses[std::size_t(page)].seen, uses[std::size_t(page)].lastFrame);
    };
    std::vector<int> pages;
    for (int page = 0; page < int(pages_.size()); ++page)
        if (pages_[std::size_t(page)].texture) pages.push_back(page);
    std::ranges::sort(pages, {}, useOf);

    const std::uint64_t lately = atRest ? 0 : 30;  // movies show their pictures in turn
    const auto isIdle = [&](int page) { return useOf(page).first == 0 && frame_ - useOf(page).second > lately; };
    auto left = pages.begin();
    for (; left != pages.end() && isIdle(*left) && over > 0; ++left) over -= pages_[std::size_t(*left)].pixels();
    forget({pages.begin(), left});
    pages.erase(pages.begin(), left);
    for (; atRest && over > 0 && pages.size() > 1; pages.pop_back())
        if (join(pages)) return;
}

// All that stands on these pages, and their textures.
void TextureAtlas::forget(std::span<const int> pages) {
    std::erase_if(entries_, [&](const auto& known) {
        const bool forgotten = standsOn(pages, known.second);
        if (forgotten) giveBack(known.second);
        return forgotten;
    });
    for (const int page : pages) pages_[std::size_t(page)].texture.reset();
}

// Says whether all that is seen on these pages fits on one.
bool TextureAtlas::join(std::span<const int> pages) {
    std::vector<Entry*> seen;
    for (auto& [id, entry] : entries_)
        if (isSeen(entry) && standsOn(pages, entry)) seen.push_back(&entry);
    std::ranges::sort(seen, std::greater{}, [](const Entry* entry) { return std::pair(entry->spot.height, entry); });
    ShelfPacker trial(packedSide);
    trial.addPages(1);
    for (const Entry* entry : seen)
        if (!trial.take(entry->spot.width, entry->spot.height)) return false;

    const auto whole = roomFor(packedSide, packedSide, {textureSide, textureSide, allLevels});
    if (!whole) return false;
    packer_.giveBack(*whole);
    for (Entry* entry : seen) move(*entry, whole->page);
    forget(pages);
    return true;
}

void TextureAtlas::move(Entry& entry, int page) {
    const ShelfPacker::Spot old = entry.spot;
    const auto on = [page](int other) { return other == page; };
    giveBack(entry);
    stand(entry, *packer_.take(old.width, old.height, on), entry.place.finest);
    for (int level = 0; level < allLevels; ++level) {
        // With its frame on all sides.
        const int width = (old.width + grid) >> level, height = (old.height + grid) >> level;
        device_.copy(*pages_[std::size_t(old.page)].texture,
                     {0, level, {old.x >> level, old.y >> level, width, height}}, textureOf(entry),
                     {0, level, {entry.spot.x >> level, entry.spot.y >> level, width, height}});
    }
}

}  // namespace rt::gpu
