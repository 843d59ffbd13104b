#pragma once

#include <cstdint>
#include <span>
#include <vector>

// PNG, JPEG and WebP files. Invalid files throw std::runtime_error with the reason.
namespace rt {

struct ImageSize {
    int width = 0, height = 0;
};

ImageSize imageFileSize(std::span<const std::uint8_t> file);
// Decodes to premultiplied RGBA of the size that imageFileSize() returns.
void readImageFile(std::span<const std::uint8_t> file, std::span<std::uint8_t> pixels);

// Multiplies the colours by alpha, the last of four bytes.
void premultiply(std::span<std::uint8_t> pixels);

// Encodes premultiplied RGBA, or greyscale with one byte per pixel.
std::vector<std::uint8_t> writePng(std::span<const std::uint8_t> pixels, ImageSize size);

}  // namespace rt
