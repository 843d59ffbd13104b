#pragma once

#include "runtime/display/Image.h"
#include "runtime/gpu/Device.h"

#include <cstdint>
#include <span>
#include <string>
#include <variant>
#include <vector>

namespace korvale::tarn {

// A texture file: a short header, then the pixels, with or without block compression.
class AtfData {
public:
    // Throws std::invalid_argument with the path if the file is invalid.
    AtfData(std::vector<std::uint8_t> file, std::string path = {});

    rt::gpu::PixelFormat format() const { return format_; }
    int textureWidth() const { return textureWidth_; }
    int textureHeight() const { return textureHeight_; }
    // The size of the image in the upper left corner; by default the size of the texture.
    int width() const { return width_; }
    int height() const { return height_; }
    void setSize(int width, int height);
    int numTextures() const { return numTextures_; }
    const std::string& path() const { return path_; }
    std::span<const std::uint8_t> pixels() const;
    rt::ImagePtr toImage(float density = 1) const;  // decodes the pixels on the CPU

private:
    std::vector<std::uint8_t> file_;
    std::string path_;
    rt::gpu::PixelFormat format_ = rt::gpu::PixelFormat::Bgra;
    int textureWidth_ = 0, textureHeight_ = 0, width_ = 0, height_ = 0, numTextures_ = 0;
};

enum class TextureSmoothing { None, Bilinear };

// An image on the GPU, in the upper left corner of a texture whose sides are powers of two. Its colours are
// premultiplied.
class TarnTexture {
public:
    using Source = std::variant<rt::ImagePtr, AtfData>;
    TarnTexture(rt::gpu::Device& device, Source source);

    int width() const { return width_; }
    int height() const { return height_; }
    int textureWidth() const { return textureWidth_; }
    int textureHeight() const { return textureHeight_; }
    const std::string& path() const;                                    // of its file; empty for images
    const rt::gpu::Texture* texture() const { return texture_.get(); }  // null while the GPU context is lost

    TextureSmoothing smoothing = TextureSmoothing::Bilinear;

    void setData(Source source);             // replaces the image
    void updateTexture(rt::Rect area = {});  // uploads a changed area, by default everything
    void uploadTextureAgain();               // after the GPU context has been restored

private:
    void measure();
    void fill(const AtfData& file);
    void fill(const rt::Rect& area);

    rt::gpu::Device& device_;
    Source source_;
    int width_ = 0, height_ = 0, textureWidth_ = 0, textureHeight_ = 0;
    rt::gpu::TexturePtr texture_;
};

}  // namespace korvale::tarn
