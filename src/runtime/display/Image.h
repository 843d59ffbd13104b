#pragma once

#include "runtime/display/Geometry.h"

#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

namespace rt::gpu {
class Texture;
}

namespace rt {

// Pixels in memory, shared by any number of pictures. The renderer uploads them again when `version` changes. Rgba is
// premultiplied; Alpha has one byte per pixel and is drawn in any colour.
class Image {
public:
    enum class Format { Rgba, Alpha };
    static constexpr int maxPixels = 1 << 24;

    // Starts transparent. Throws std::length_error for an invalid size.
    Image(int width, int height, Format format = Format::Rgba, float density = 1);
    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;

    // Decodes PNG, JPEG or WebP. Throws std::runtime_error with the reason.
    static std::shared_ptr<Image> decode(std::span<const std::uint8_t> file, float density = 1);
    // Like decode(), but decodes the pixels at the first access. If they are damaged, the image stays transparent.
    static std::shared_ptr<Image> decodeLazily(std::vector<std::uint8_t> file, float density = 1);
    std::vector<std::uint8_t> encodePng() const;

    // Creates an image without pixels, which the GPU draws; see gpu::Canvas.
    static std::shared_ptr<Image> drawnByGpu(int width, int height, float density = 1) {
        return withoutPixels(width, height, density);
    }
    const std::shared_ptr<gpu::Texture>& texture() const { return texture_; }
    bool hasPixels() const { return !file_.empty() || !pixels_.empty(); }
    void setTexture(std::shared_ptr<gpu::Texture> texture);

    int pixelWidth() const { return width_; }
    int pixelHeight() const { return height_; }
    float density() const { return density_; }  // pixels per design unit
    float width() const { return float(width_) / density_; }
    float height() const { return float(height_) / density_; }
    Format format() const { return format_; }
    std::uint64_t id() const { return id_; }  // never reused

    std::span<const std::uint8_t> pixels() const;
    bool isEncoded() const;  // pixels() still has to decode them, which any thread may do in advance
    // Call markDirty() with the changed area afterwards.
    std::span<std::uint8_t> writablePixels();
    // Frees the pixels if they can be decoded again.
    void releasePixels() const;
    void markDirty(const Rect& area);
    std::uint64_t version() const { return version_; }
    const Rect& dirtyArea() const { return dirtyArea_; }  // changed since the last upload
    void clearDirtyArea() const { dirtyArea_ = {}; }

    // Areas are in pixels and clipped to both images. Colours are premultiplied RGBA, red in the lowest byte.
    void fill(const Rect& area, std::uint32_t colour);
    void copy(const Image& from, const Rect& source, Point to);  // replaces the pixels
    // Blends `from` over the image, through the alpha of `mask` if there is one.
    void merge(const Image& from, const Rect& source, Point to, const Image* mask = nullptr, Point maskAt = {});

private:
    static std::shared_ptr<Image> withoutPixels(int width, int height, float density);
    void decodePixels() const;

    int width_, height_;
    Format format_;
    float density_;
    std::uint64_t id_;
    std::uint64_t version_ = 1;
    mutable Rect dirtyArea_;
    mutable std::mutex decodingMutex_;
    mutable std::vector<std::uint8_t> pixels_;
    mutable std::vector<std::uint8_t> file_;  // the encoded image; empty after writablePixels()
    std::shared_ptr<gpu::Texture> texture_;
};

using ImagePtr = std::shared_ptr<Image>;

// A part of an image, e.g. of an atlas page. An empty region shows nothing.
struct ImageRegion {
    ImagePtr image;
    Rect pixels;

    ImageRegion() = default;
    ImageRegion(ImagePtr whole) : image(std::move(whole)) {  // implicit: the whole image
        if (image) pixels = {0, 0, float(image->pixelWidth()), float(image->pixelHeight())};
    }
    ImageRegion(ImagePtr page, const Rect& area) : image(std::move(page)), pixels(area) {}

    explicit operator bool() const { return image != nullptr; }
    float width() const { return image ? pixels.width / image->density() : 0; }
    float height() const { return image ? pixels.height / image->density() : 0; }
    friend bool operator==(const ImageRegion&, const ImageRegion&) = default;
};

}  // namespace rt
