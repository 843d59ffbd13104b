/*
 * Holds the pixels of an image, decodes them from the encoded file when they are first needed, and
 * edits them by filling, copying and blending. Reading goes through pixels(), which decodes under
 * a mutex if the buffer is empty. The editing methods clip their area with cut(), fetch the buffer
 * through writablePixels(), which gives up the encoded file, and finish with markDirty(), which
 * raises the version and extends the dirty area. As long as the file is kept, releasePixels() can
 * drop the buffer and a later pixels() restores it.
 */
#include "runtime/display/Image.h"

#include "runtime/base/Log.h"
#include "runtime/display/ImageFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cstring>
#include <stdexcept>

namespace rt {
namespace {

// Two top left corners, one in each image, with a common size in whole pixels. A width or height
// of 0 means that there is nothing to do.
struct Cut {
    int fromX, fromY, toX, toY, width, height;
};

Rect rounded(const Rect& area) {
    const float x = std::round(area.x), y = std::round(area.y);
    return {x, y, std::round(area.right()) - x, std::round(area.bottom()) - y};
}

// The part of `source` inside the first image whose copy is inside the second.
Cut cut(const Image& from, const Rect& source, const Image& to, Point at) {
    // Clips in the source, moves the rest to the target, clips there and moves the result back.
    // With an 8 x 8 image, source {0, 0, 10, 10} and at.x = -3, the shift is -3 and 5 columns
    // remain, from fromX = 3 to toX = 0. `source` must already be rounded, or the casts to int
    // would cut off fractions.
    const Rect own = source.intersected({0, 0, float(from.pixelWidth()), float(from.pixelHeight())});
    const Point shift{std::round(at.x - source.x), std::round(at.y - source.y)};
    const Rect landed =
        own.moved(shift.x, shift.y).intersected({0, 0, float(to.pixelWidth()), float(to.pixelHeight())});
    return {int(landed.x - shift.x), int(landed.y - shift.y), int(landed.x),
            int(landed.y),           int(landed.width),       int(landed.height)};
}

using Pixel = std::array<std::uint8_t, 4>;

// A pixel of an Alpha image becomes premultiplied white of that opacity, so the callers can treat
// both formats alike.
Pixel load(const Image& image, const std::uint8_t* pixels, int x, int y) {
    const std::size_t at = std::size_t(y) * image.pixelWidth() + x;
    if (image.format() == Image::Format::Alpha) return {pixels[at], pixels[at], pixels[at], pixels[at]};
    Pixel pixel;
    std::memcpy(pixel.data(), pixels + at * 4, 4);
    return pixel;
}

// An Alpha image keeps just the alpha of the pixel; its colour is lost.
void store(const Image& image, std::uint8_t* pixels, int x, int y, const Pixel& pixel) {
    const std::size_t at = std::size_t(y) * image.pixelWidth() + x;
    if (image.format() == Image::Format::Alpha)
        pixels[at] = pixel[3];
    else
        std::memcpy(pixels + at * 4, pixel.data(), 4);
}

// Multiplies by of255 / 255, rounded to the nearest integer; 255 leaves the value unchanged.
std::uint8_t scaled(unsigned value, unsigned of255) {
    return std::uint8_t((value * of255 + 127) / 255);
}

std::uint64_t newId() {
    static std::atomic<std::uint64_t> last{0};
    return ++last;
}

}  // namespace

Image::Image(int width, int height, Format format, float density)
    : width_(width), height_(height), format_(format), density_(density), id_(newId()) {
    // The product is computed in 64 bits because it could overflow an int. The negated comparison
    // also rejects a density that is NaN.
    if (width < 1 || height < 1 || std::int64_t(width) * height > maxPixels || !(density > 0))
        throw std::length_error(fmt::format("invalid image size {} x {}", width, height));
    pixels_.resize(std::size_t(width) * height * (format == Format::Rgba ? 4 : 1));
}

std::shared_ptr<Image> Image::decode(std::span<const std::uint8_t> file, float density) {
    // Calls decodePixels() directly, since pixels() would catch the error and return a transparent
    // image instead of letting the caller see it.
    auto image = decodeLazily({file.begin(), file.end()}, density);
    image->decodePixels();
    return image;
}

std::shared_ptr<Image> Image::decodeLazily(std::vector<std::uint8_t> file, float density) {
    // This reads the header, so an unknown format or an invalid size throws here, while damaged
    // pixel data shows up later.
    const ImageSize size = imageFileSize(file);
    auto image = withoutPixels(size.width, size.height, density);
    image->file_ = std::move(file);
    return image;
}

std::shared_ptr<Image> Image::withoutPixels(int width, int height, float density) {
    // Constructed as 1 x 1 to avoid allocating the full buffer. The constructor therefore doesn't
    // check the real size; the caller has to pass a valid one.
    auto image = std::make_shared<Image>(1, 1, Format::Rgba, density);
    image->width_ = width;
    image->height_ = height;
    image->pixels_ = {};
    return image;
}

void Image::setTexture(std::shared_ptr<gpu::Texture> texture) {
    texture_ = std::move(texture);
    markDirty({0, 0, float(width_), float(height_)});
}

std::vector<std::uint8_t> Image::encodePng() const {
    return writePng(pixels(), {width_, height_});
}

std::span<const std::uint8_t> Image::pixels() const {
    const std::lock_guard lock(decodingMutex_);
    // An image with neither pixels nor file gets a transparent buffer here. The returned span is
    // valid until the buffer is released.
    if (pixels_.empty()) try {
            decodePixels();
        } catch (const std::runtime_error& error) {
            logError("can't decode an image of {} x {} pixels: {}", width_, height_, error.what());
            // decodePixels() has already resized the buffer, so this wipes whatever was partly
            // decoded. Without the file, the failed decoding isn't repeated, and releasePixels()
            // keeps the transparent buffer.
            std::ranges::fill(pixels_, 0);
            file_.clear();
        }
    return pixels_;
}

bool Image::isEncoded() const {
    const std::lock_guard lock(decodingMutex_);
    return pixels_.empty() && !file_.empty();
}

void Image::decodePixels() const {
    pixels_.resize(std::size_t(width_) * height_ * 4);
    if (!file_.empty()) readImageFile(file_, pixels_);
}

std::span<std::uint8_t> Image::writablePixels() {
    // Must come before the file is dropped, as the pixels may still have to be decoded from it. If
    // the file stayed, releasePixels() could discard the edits and bring back the old picture.
    pixels();
    file_ = std::vector<std::uint8_t>();  // `= {}` would keep the capacity
    return pixels_;
}

void Image::releasePixels() const {
    const std::lock_guard lock(decodingMutex_);
    if (!file_.empty()) pixels_ = std::vector<std::uint8_t>();
}

void Image::markDirty(const Rect& area) {
    // The dirty area is a single rectangle around the changes: two single pixels at (0, 0) and (9,
    // 9) make it 10 x 10.
    ++version_;
    dirtyArea_ = dirtyArea_.united(area.intersected({0, 0, float(width_), float(height_)}));
}

void Image::fill(const Rect& area, std::uint32_t colour) {
    const Rect pixels = rounded(area);
    // With the same image and corner on both sides the shift is 0, so cut() merely clips.
    const Cut part = cut(*this, pixels, *this, {pixels.x, pixels.y});
    const Pixel pixel{std::uint8_t(colour), std::uint8_t(colour >> 8), std::uint8_t(colour >> 16),
                      std::uint8_t(colour >> 24)};
    std::uint8_t* own = writablePixels().data();
    for (int y = part.toY; y < part.toY + part.height; ++y)
        for (int x = part.toX; x < part.toX + part.width; ++x) store(*this, own, x, y, pixel);
    markDirty(area);
}

void Image::copy(const Image& from, const Rect& source, Point to) {
    const Cut part = cut(from, rounded(source), *this, to);
    std::uint8_t* own = writablePixels().data();
    const std::uint8_t* other = from.pixels().data();
    for (int y = 0; y < part.height; ++y)
        for (int x = 0; x < part.width; ++x)
            store(*this, own, part.toX + x, part.toY + y, load(from, other, part.fromX + x, part.fromY + y));
    markDirty({float(part.toX), float(part.toY), float(part.width), float(part.height)});
}

void Image::merge(const Image& from, const Rect& source, Point to, const Image* mask, Point maskAt) {
    const Rect area = rounded(source);
    const Cut part = cut(from, area, *this, to);
    std::uint8_t* own = writablePixels().data();
    const std::uint8_t* other = from.pixels().data();
    const std::uint8_t* cover = mask ? mask->pixels().data() : nullptr;
    for (int y = 0; y < part.height; ++y)
        for (int x = 0; x < part.width; ++x) {
            Pixel over = load(from, other, part.fromX + x, part.fromY + y);
            if (mask) {
                // maskAt belongs to the corner of the unclipped area: if that starts at 10,
                // clipping moved fromX to 12 and maskAt.x is 5, the first mask column is 7.
                // Outside the mask nothing is drawn.
                const int maskX = part.fromX + x - int(area.x) + int(maskAt.x);
                const int maskY = part.fromY + y - int(area.y) + int(maskAt.y);
                const bool inside =
                    maskX >= 0 && maskY >= 0 && maskX < mask->pixelWidth() && maskY < mask->pixelHeight();
                const unsigned seen = inside ? load(*mask, cover, maskX, maskY)[3] : 0;
                // Alpha is scaled along with the colours, which keeps the pixel premultiplied.
                for (auto& channel : over) channel = scaled(channel, seen);
            }
            const Pixel under = load(*this, own, part.toX + x, part.toY + y);
            Pixel out;
            // Adds what the upper pixel lets through. {128, 0, 0, 128} over opaque white gives
            // {255, 127, 127, 255}. The limit matters for colours greater than their alpha, which
            // would otherwise wrap around to dark values.
            for (int c = 0; c < 4; ++c)
                out[c] = std::uint8_t(std::min(255u, unsigned(over[c]) + scaled(under[c], 255u - over[3])));
            store(*this, own, part.toX + x, part.toY + y, out);
        }
    markDirty({float(part.toX), float(part.toY), float(part.width), float(part.height)});
}

}  // namespace rt
