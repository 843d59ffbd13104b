#include "tarnBones/TarnTexture.h"

#include <algorithm>
#include <bit>
#include <stdexcept>

namespace korvale::tarn {

namespace {

using rt::gpu::PixelFormat;

constexpr std::size_t headSize = 10;
constexpr int mostPowers = 12;

std::size_t bytesOf(PixelFormat format, int width, int height) {
    const std::size_t blocks = std::size_t((width + 3) / 4) * std::size_t((height + 3) / 4);
    if (format == PixelFormat::Dxt1) return blocks * 8;
    if (format == PixelFormat::Dxt5) return blocks * 16;
    return std::size_t(width) * std::size_t(height) * 4;
}

// Colours as they are, not darkened by their own alpha: blending does that here.
std::vector<std::uint8_t> straight(const rt::Image& image, const rt::Rect& area) {
    const int left = int(area.x), top = int(area.y), width = int(area.width), height = int(area.height);
    const auto all = image.pixels();
    std::vector<std::uint8_t> pixels(std::size_t(width) * std::size_t(height) * 4);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const std::uint8_t* from =
                &all[(std::size_t(top + y) * std::size_t(image.pixelWidth()) + std::size_t(left + x)) * 4];
            std::uint8_t* to = &pixels[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4];
            const int alpha = from[3];
            for (int i = 0; i < 3; ++i)
                to[i] = alpha == 0 ? 0 : std::uint8_t(std::min(255, (from[i] * 255 + alpha / 2) / alpha));
            to[3] = from[3];
        }
    return pixels;
}

}  // namespace

AtfData::AtfData(std::vector<std::uint8_t> file, std::string path) : file_(std::move(file)), path_(std::move(path)) {
    const auto refuse = [this] { throw std::invalid_argument("Invalid ATF data path=" + path_); };
    if (file_.size() < headSize || !std::ranges::equal(std::span(file_).first(3), std::string_view("ATF"))) refuse();
    const int kind = file_[6], wide = file_[7], high = file_[8];
    if (kind > 5 || wide > mostPowers || high > mostPowers) refuse();
    format_ = kind < 2 ? PixelFormat::Bgra : kind < 4 ? PixelFormat::Dxt1 : PixelFormat::Dxt5;
    width_ = textureWidth_ = 1 << wide;
    height_ = textureHeight_ = 1 << high;
    numTextures_ = file_[9];
    if (pixels().size() < bytesOf(format_, width_, height_)) refuse();
}

void AtfData::setSize(int width, int height) {
    width_ = std::clamp(width, 0, textureWidth_);
    height_ = std::clamp(height, 0, textureHeight_);
}

std::span<const std::uint8_t> AtfData::pixels() const {
    return std::span(file_).subspan(headSize);
}

TarnTexture::TarnTexture(rt::gpu::Device& device, Source source) : device_(device), source_(std::move(source)) {
    uploadTextureAgain();
}

const std::string& TarnTexture::path() const {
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
    textureWidth_ = int(std::bit_ceil(unsigned(width_)));
    textureHeight_ = int(std::bit_ceil(unsigned(height_)));
}

void TarnTexture::uploadTextureAgain() {
    measure();
    texture_ = nullptr;
    if (device_.lost()) return;
    const AtfData* file = std::get_if<AtfData>(&source_);
    texture_ = device_.makeTexture(
        {.width = textureWidth_, .height = textureHeight_, .format = file ? file->format() : PixelFormat::Rgba});
    if (file)
        device_.fill(*texture_, {.area = {0, 0, textureWidth_, textureHeight_}},
                     file->pixels().first(bytesOf(file->format(), textureWidth_, textureHeight_)));
    else
        fill({0, 0, float(width_), float(height_)});
}

void TarnTexture::updateTexture(rt::Rect area) {
    const rt::Rect all{0, 0, float(width_), float(height_)};
    if (texture_ && std::holds_alternative<rt::ImagePtr>(source_)) fill(area.empty() ? all : area.cut(all));
}

void TarnTexture::fill(const rt::Rect& area) {
    device_.fill(*texture_, {.area = {int(area.x), int(area.y), int(area.width), int(area.height)}},
                 straight(*std::get<rt::ImagePtr>(source_), area));
}

}  // namespace korvale::tarn
