/*
 * Turns a texture file or an image in memory into a premultiplied GPU texture, and a file also
 * into an image on the CPU. The constructor of AtfData checks the header and the length once, and
 * later code relies on this when it takes pixels without testing again. A TarnTexture keeps its
 * source, so that it can rebuild the texture after the GPU context was lost. Each full upload
 * measures the source first, because both fill methods work with the measured sizes. Files are
 * uploaded whole, images also by area.
 */
#include "tarnBones/TarnTexture.h"

#include "runtime/display/ImageFile.h"
#include "runtime/gpu/Dxt.h"

#include <algorithm>
#include <bit>
#include <stdexcept>
#include <utility>

namespace korvale::tarn {
namespace {

using rt::gpu::PixelFormat;

constexpr std::size_t headSize = 10;
constexpr int maxPowers = 12;

// Compressed formats store blocks of 4 x 4 pixels, and a partial block takes a full one: 2 x 2
// pixels in DXT1 need 8 bytes, 8 x 4 in DXT5 need 32.
std::size_t bytesOf(PixelFormat format, int width, int height) {
    const std::size_t blocks = std::size_t((width + 3) / 4) * std::size_t((height + 3) / 4);
    if (format == PixelFormat::Dxt1) return blocks * 8;
    if (format == PixelFormat::Dxt5) return blocks * 16;
    return std::size_t(width) * std::size_t(height) * 4;
}

}  // namespace

AtfData::AtfData(std::vector<std::uint8_t> file, std::string path) : file_(std::move(file)), path_(std::move(path)) {
    const auto refuse = [this] { throw std::invalid_argument("Invalid ATF data path=" + path_); };
    // The length is tested first, since bytes 6 to 9 are read next.
    if (file_.size() < headSize || !std::ranges::equal(std::span(file_).first(3), std::string_view("ATF"))) refuse();
    const int kind = file_[6], wide = file_[7], high = file_[8];
    // The limit also keeps the shifts below in range: a byte could hold 255, while 12 gives a side
    // of 4096.
    if (kind > 5 || wide > maxPowers || high > maxPowers) refuse();
    format_ = kind < 2 ? PixelFormat::Bgra : kind < 4 ? PixelFormat::Dxt1 : PixelFormat::Dxt5;
    width_ = textureWidth_ = 1 << wide;
    height_ = textureHeight_ = 1 << high;
    numTextures_ = file_[9];
    // Surplus bytes are accepted. Readers therefore take just the first bytesOf() bytes of
    // pixels().
    if (pixels().size() < bytesOf(format_, width_, height_)) refuse();
}

void AtfData::setSize(int width, int height) {
    width_ = std::clamp(width, 0, textureWidth_);
    height_ = std::clamp(height, 0, textureHeight_);
}

std::span<const std::uint8_t> AtfData::pixels() const {
    return std::span(file_).subspan(headSize);
}

rt::ImagePtr AtfData::toImage(float density) const {
    // The whole texture is decoded even if setSize() has made the image smaller, because rows and
    // blocks are laid out across the full texture width.
    const auto data = pixels().first(bytesOf(format_, textureWidth_, textureHeight_));
    std::vector<std::uint8_t> rgba;
    if (format_ == PixelFormat::Bgra) {
        rgba.assign(data.begin(), data.end());
        for (std::size_t i = 0; i < rgba.size(); i += 4) std::swap(rgba[i], rgba[i + 2]);
    } else {
        const auto kind = format_ == PixelFormat::Dxt1 ? rt::gpu::DxtKind::Dxt1 : rt::gpu::DxtKind::Dxt5;
        rgba = rt::gpu::unpackDxt(kind, data, textureWidth_, textureHeight_);
    }
    if (format_ != PixelFormat::Dxt1) rt::premultiply(rgba);
    auto image = std::make_shared<rt::Image>(width_, height_, rt::Image::Format::Rgba, density);
    const std::size_t row = std::size_t(width_) * 4, pitch = std::size_t(textureWidth_) * 4;
    // Crops to the image row by row. With an image 100 pixels wide in a texture of 128, row 2 is
    // read at byte 1024 and written at byte 800.
    for (std::size_t y = 0; y < std::size_t(height_); ++y)
        std::ranges::copy(std::span(rgba).subspan(y * pitch, row), image->writablePixels().begin() + long(y * row));
    return image;
}

TarnTexture::TarnTexture(rt::gpu::Device& device, Source source) : device_(device), source_(std::move(source)) {
    uploadTextureAgain();
}

const std::string& TarnTexture::path() const {
    // Static, so that the returned reference stays valid.
    static const std::string none;
    const AtfData* file = std::get_if<AtfData>(&source_);
    return file ? file->path() : none;
}

void TarnTexture::setData(Source source) {
    source_ = std::move(source);
    uploadTextureAgain();
}

void TarnTexture::measure() {
    if (const AtfData* file = std::get_if<AtfData>(&source_)) {
        width_ = file->width();
        height_ = file->height();
        textureWidth_ = file->textureWidth();
        textureHeight_ = file->textureHeight();
        return;
    }
    const rt::Image& image = *std::get<rt::ImagePtr>(source_);
    width_ = image.pixelWidth();
    height_ = image.pixelHeight();
    // Rounds up to a power of two: 100 becomes 128, 128 stays, and 0 becomes 1.
    textureWidth_ = int(std::bit_ceil(unsigned(width_)));
    textureHeight_ = int(std::bit_ceil(unsigned(height_)));
}

void TarnTexture::uploadTextureAgain() {
    measure();
    // Cleared before the test for a lost context, so that texture() is null until a later upload
    // succeeds. The sizes are known even then.
    texture_ = nullptr;
    if (device_.lost()) return;
    if (const AtfData* file = std::get_if<AtfData>(&source_)) return fill(*file);
    texture_ = device_.makeTexture({.width = textureWidth_, .height = textureHeight_});
    fill({0, 0, float(width_), float(height_)});
}

// Files contain colours without premultiplied alpha. DXT5 is decoded to premultiply them; DXT1 has no alpha.
void TarnTexture::fill(const AtfData& file) {
    const bool compressed = file.format() == PixelFormat::Dxt5, opaque = file.format() == PixelFormat::Dxt1;
    const auto data = file.pixels().first(bytesOf(file.format(), textureWidth_, textureHeight_));
    std::vector<std::uint8_t> pixels(data.begin(), data.end());
    if (compressed) pixels = rt::gpu::unpackDxt(rt::gpu::DxtKind::Dxt5, data, textureWidth_, textureHeight_);
    if (!opaque) rt::premultiply(pixels);
    // Decoded DXT5 grows from 1 byte per pixel to 4. DXT1 goes to the GPU in its blocks,
    // unchanged.
    texture_ = device_.makeTexture(
        {.width = textureWidth_, .height = textureHeight_, .format = compressed ? PixelFormat::Rgba : file.format()});
    device_.fill(*texture_, {.area = {0, 0, textureWidth_, textureHeight_}}, pixels);
}

void TarnTexture::updateTexture(rt::Rect area) {
    const rt::Rect all{0, 0, float(width_), float(height_)};
    // An empty area stands for the whole image, and others are cut to it. Without a texture
    // nothing is lost by returning, since the next full upload reads the current image.
    if (texture_ && std::holds_alternative<rt::ImagePtr>(source_)) fill(area.empty() ? all : area.intersected(all));
}

// Repeats the last column and row beside the image, so that smoothing doesn't mix in transparent pixels.
void TarnTexture::fill(const rt::Rect& area) {
    const rt::Image& image = *std::get<rt::ImagePtr>(source_);
    const auto put = [&](int left, int top, int width, int height, int toX, int toY) {
        // The last argument is the distance between source rows in pixels. It is the image's width
        // even when the area is narrower.
        device_.fill(*texture_, {.area = {toX, toY, width, height}},
                     image.pixels().subspan((std::size_t(top) * std::size_t(width_) + std::size_t(left)) * 4), width_);
    };
    const int left = int(area.x), top = int(area.y), width = int(area.width), height = int(area.height);
    if (width <= 0 || height <= 0) return;
    put(left, top, width, height, left, top);
    // The border needs an update only if the area touches that edge, and exists only if the
    // texture has room there. For an image of 100 x 50 in 128 x 64, column 99 is repeated at x =
    // 100 and row 49 at y = 50.
    const bool beside = left + width == width_ && width_ < textureWidth_;
    const bool below = top + height == height_ && height_ < textureHeight_;
    if (beside) put(width_ - 1, top, 1, height, width_, top);
    if (below) put(left, height_ - 1, width, 1, left, height_);
    // The corner is covered by neither strip, but smoothing at the last pixel reads it too.
    if (beside && below) put(width_ - 1, height_ - 1, 1, 1, width_, height_);
}

}  // namespace korvale::tarn
