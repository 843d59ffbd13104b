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

// Pixels in memory, shared by any number of pictures. The renderer keeps a copy on the GPU and follows
// `version`. Colours are premultiplied RGBA; an Alpha image has one byte a pixel and takes the colour that
// it is drawn with.
class Image {
public:
    enum class Format { Rgba, Alpha };
    static constexpr int maxPixels = 1 << 24;

    // Clear at first. Throws std::length_error for a size that no picture has.
    Image(int width, int height, Format format = Format::Rgba, float density = 1);
    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;

    // PNG, JPEG or WebP; throws std::runtime_error that says what is wrong.
    static std::shared_ptr<Image> decode(std::span<const std::uint8_t> file, float density = 1);
    // The same, but the pixels come with the first look at them. Should the file be damaged within, they are clear.
    static std::shared_ptr<Image> decodeLazily(std::vector<std::uint8_t> file, float density = 1);
    std::vector<std::uint8_t> encodePng() const;

    // One without pixels of its own: the GPU draws it, see gpu::Canvas.
    static std::shared_ptr<Image> drawnByGpu(int width, int height, float density = 1) {
        return withoutPixels(width, height, density);
    }
    const std::shared_ptr<gpu::Texture>& drawn() const { return drawn_; }
    bool hasPixels() const { return !file_.empty() || !pixels_.empty(); }
    void setTexture(std::shared_ptr<gpu::Texture> texture);

    int pixelWidth() const { return width_; }
    int pixelHeight() const { return height_; }
    float density() const { return density_; }  // pixels a design unit
    float width() const { return float(width_) / density_; }
    float height() const { return float(height_) / density_; }
    Format format() const { return format_; }
    std::uint64_t id() const { return id_; }  // never used again for another image

    std::span<const std::uint8_t> pixels() const;
    bool isPacked() const;  // they take a while; any thread may look at them first
    // For writing; say with changed() what was written, in pixels.
    std::span<std::uint8_t> writablePixels();
    // Frees the pixels where the file that they came from can bring them back; the next look at them does.
    void releasePixels() const;
    void markDirty(const Rect& area);
    std::uint64_t version() const { return version_; }
    const Rect& dirtyArea() const { return changedArea_; }  // since the renderer last took it
    void takeChanges() const { changedArea_ = {}; }

    // Areas are in pixels and cut to both images; colours are premultiplied RGBA, red in the lowest byte.
    void fill(const Rect& area, std::uint32_t colour);
    void copy(const Image& from, const Rect& source, Point to);  // replaces
    // Lays `from` over what is there, through the alpha of `mask` where one is given.
    void merge(const Image& from, const Rect& source, Point to, const Image* mask = nullptr, Point maskAt = {});

private:
    static std::shared_ptr<Image> withoutPixels(int width, int height, float density);
    void unpack() const;

    int width_, height_;
    Format format_;
    float density_;
    std::uint64_t id_;
    std::uint64_t version_ = 1;
    mutable Rect changedArea_;
    mutable std::mutex unpacking_;
    mutable std::vector<std::uint8_t> pixels_;
    mutable std::vector<std::uint8_t> file_;  // empty once the pixels are our own
    std::shared_ptr<gpu::Texture> drawn_;
};

using ImagePtr = std::shared_ptr<Image>;

// A part of an image: how atlas pictures share one page. An empty region shows nothing.
struct ImageRegion {
    ImagePtr image;
    Rect pixels;

    ImageRegion() = default;
    ImageRegion(ImagePtr whole) : image(std::move(whole)) {  // an image is its own region
        if (image) pixels = {0, 0, float(image->pixelWidth()), float(image->pixelHeight())};
    }
    ImageRegion(ImagePtr page, const Rect& area) : image(std::move(page)), pixels(area) {}

    explicit operator bool() const { return image != nullptr; }
    float width() const { return image ? pixels.width / image->density() : 0; }
    float height() const { return image ? pixels.height / image->density() : 0; }
    friend bool operator==(const ImageRegion&, const ImageRegion&) = default;
};

}  // namespace rt
