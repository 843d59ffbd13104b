#pragma once

#include <cstdint>
#include <span>
#include <vector>

// Picture files: PNG, JPEG and WebP. A bad file throws std::runtime_error that says what is wrong with it.
namespace rt {

struct ImageSize {
    int width = 0, height = 0;
};

ImageSize imageFileSize(std::span<const std::uint8_t> file);
// Premultiplied RGBA, of the size that imageFileSize tells.
void readImageFile(std::span<const std::uint8_t> file, std::span<std::uint8_t> pixels);

// Darkens colours by their alpha, which is the last of four bytes.
void premultiply(std::span<std::uint8_t> pixels);

// Writes premultiplied RGBA, or one grey byte a pixel.
std::vector<std::uint8_t> writePng(std::span<const std::uint8_t> pixels, ImageSize size);

}  // namespace rt
